namespace ZT4.Client;

/// <summary>The payment service of a platform, which passes its results to <see cref="PayManager"/> on the main thread.</summary>
public interface IBilling
{
	/// <summary>Starts the payment service.</summary>
	/// <param name="inAppSkus">The IDs of all products, separated by semicolons</param>
	void Intial(string inAppSkus);

	/// <summary>Looks for products that the player has paid for but hasn't received.</summary>
	void QueryPurchasesInApp();

	void Pay(string productId);

	void ConsumeInAppPurchase(string purchaseToken);
}
