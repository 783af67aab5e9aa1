namespace ZT4.Client;

/// <summary>Forwards purchases to the payment service. Does nothing if no service is available.</summary>
public sealed class GoogleIAPManager : Singleton<GoogleIAPManager>
{
	static IBilling? Service => Partners.Instance.Shop;

	public bool Ready => Service != null;

	public void Init(string inAppSkus) => Service?.Intial(inAppSkus);

	public void QueryPurchasesInApp() => Service?.QueryPurchasesInApp();

	public void Buy(string buyKey) => Service?.Pay(buyKey);

	public void ConsumOrder(string token) => Service?.ConsumeInAppPurchase(token);
}
