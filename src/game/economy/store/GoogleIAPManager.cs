namespace ZT4.Client;

/// <summary>The way to the payment service. Where the platform has none, nothing happens.</summary>
public sealed class GoogleIAPManager : Singleton<GoogleIAPManager>
{
	IBilling? service;

	/// <summary>What the platform offers; set before the game starts. A desktop has no such service.</summary>
	public static IBilling? Platform { get; set; }

	public bool Ready => service != null;

	public void Init(string inAppSkus)
	{
		service ??= Platform;
		service?.Intial(inAppSkus);
	}

	public void QueryPurchasesInApp() => service?.QueryPurchasesInApp();

	public void Buy(string buykey) => service?.Pay(buykey);

	public void ConsumOrder(string token) => service?.ConsumeInAppPurchase(token);
}
