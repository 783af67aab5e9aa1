using System.Security.Cryptography;
using System.Text.Json;

namespace ZT4.Client;

/// <summary>A simulated payment service for tests, in which purchases cost no real money.</summary>
sealed class SandboxShop : IBilling
{
	const string ServiceName = "shop";

	/// <summary>The products of the test shop, by their ID.</summary>
	readonly Dictionary<string, (string Price, string Name)> products = [];

	public void Intial(string inAppSkus) => SandboxClient.Request(ServiceName, "products", response =>
	{
		if (response is not { ValueKind: JsonValueKind.Array } list)
			return;
		foreach (var product in list.EnumerateArray())
			products[Text(product, "id")] = (Text(product, "price"), Text(product, "name"));
		PayManager.Instance.GetSkuDetails("Successed;"
			+ string.Join(';', inAppSkus.Split(';').Where(products.ContainsKey).Select(id => $"{id},{products[id].Price}")));
	});

	bool isPaymentUncertain;

	public void QueryPurchasesInApp() => SandboxClient.Request(ServiceName, "open", response =>
	{
		var purchases = HandleReceipts(response, PayManager.Instance.QueryPurchasesedResult);
		if (isPaymentUncertain && purchases == 0)
			Win_Hint.Open(TextManager.Instance["TXT_Payment_Refused"]);
		isPaymentUncertain = false;
	}, ("buyer", SandboxCustomer.Id));

	public void Pay(string productId)
	{
		var (price, name) = products.GetValueOrDefault(productId, ("", ""));
		var offer = $"{(name.Length > 0 ? TextManager.Instance[name] : productId)}  {price}";
		Win_Sandbox.Ask(offer, TextManager.Instance["TXT_Test_NoMoney"], [TextManager.Instance["TXT_Test_Pay"]], answer =>
		{
			if (answer == 0)
				SandboxClient.Request(ServiceName, "pay", OnPaymentAnswered, ("buyer", SandboxCustomer.Id), ("product", productId),
					("attempt", Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(8))));
		});
	}

	/// <summary>
	/// Handles the response to a test payment. If there is no response, the payment may still have succeeded, so look for purchases that the
	/// player hasn't received yet.
	/// </summary>
	void OnPaymentAnswered(JsonElement? response)
	{
		isPaymentUncertain = response == null;
		if (response == null)
			PayManager.Instance.CheckUnconsumedOrder();
		else
			HandleReceipts(response, PayManager.Instance.GooglePayResultMessgae);
	}

	/// <summary>Passes all purchases from the server's response on to the payment manager.</summary>
	/// <returns>The number of purchases, or null if the response is invalid</returns>
	static int? HandleReceipts(JsonElement? response, Action<string> onReceipt)
	{
		if (response is not { ValueKind: JsonValueKind.Object } answer || !answer.TryGetProperty("receipts", out var receipts))
			return null;
		foreach (var receipt in receipts.EnumerateArray())
			onReceipt($"Success;{Text(receipt, "product")};{Text(receipt, "signature")};{Text(receipt, "data")}");
		return receipts.GetArrayLength();
	}

	static string Text(JsonElement from, string name) => from.GetProperty(name).GetString() ?? "";

	public void ConsumeInAppPurchase(string purchaseToken) =>
		SandboxClient.Request(ServiceName, "consume", null, ("buyer", SandboxCustomer.Id), ("token", purchaseToken));
}
