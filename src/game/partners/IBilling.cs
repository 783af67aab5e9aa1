namespace ZT4.Client;

/// <summary>The payment service of a platform. Passes its results as strings to <see cref="PayManager"/>, on the main thread.</summary>
public interface IBilling
{
	/// <summary>Starts the payment service.</summary>
	/// <param name="inAppSkus">The IDs of all products, separated by semicolons</param>
	void Intial(string inAppSkus);

	/// <summary>Looks for purchases that were paid for but haven't been delivered.</summary>
	void QueryPurchasesInApp();

	void Pay(string productId);

	void ConsumeInAppPurchase(string purchaseToken);
}
