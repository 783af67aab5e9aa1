namespace ZT4.Client;

/// <summary>A platform's payment service. It answers through <see cref="PayManager"/>, in one text each, on the main thread.</summary>
public interface IBilling
{
	/// <param name="inAppSkus">all product ids, joined by ";"</param>
	void Intial(string inAppSkus);

	/// <summary>Asks for what was paid and never consumed.</summary>
	void QueryPurchasesInApp();

	void Pay(string productId);

	void ConsumeInAppPurchase(string purchaseToken);
}
