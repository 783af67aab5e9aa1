/*
 * Offers the catalogue's paid products, records simulated purchases as orders and answers with
 * signed receipts. A purchase starts with "pay", which stores an order, "open" sends the receipts
 * of a buyer's unconsumed orders again, and "consume" closes an order. The order list is loaded
 * once in the constructor, and each change to it is followed by a rewrite of the whole JSON file,
 * so orders survive a restart.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text.Json;
using Base;

namespace Server;

/// <summary>Simulates a shop in which everything is free.</summary>
sealed class SandboxShop : SandboxPartner
{
	/// <param name="Buyer">Random id of the client's installation</param>
	/// <param name="Attempt">
	/// Id of one click on the "Pay" button. If the client repeats its request, it gets the existing order instead of a second one
	/// </param>
	public sealed record Order(string Id, string Buyer, string Attempt, string Product, string Time, bool Consumed);

	const int MaxOrders = 1000;

	readonly World world;
	readonly SandboxKeys keys;
	readonly string file;
	readonly List<Order> orders;

	public SandboxShop(World world, SandboxKeys keys, string folder) : base("shop")
	{
		(this.world, this.keys, file) = (world, keys, Path.Combine(folder, "orders.json"));
		// Stops with the file's name if the JSON is malformed. Starting with an empty list instead
		// would let the next save overwrite the old orders.
		try
		{
			orders = File.Exists(file) ? JsonSerializer.Deserialize<List<Order>>(File.ReadAllText(file)) ?? [] : [];
		}
		catch (JsonException e)
		{
			throw new InvalidDataException($"{file} contains no valid orders: {e.Message}", e);
		}
	}

	public IReadOnlyList<Order> Orders => orders;

	/// <summary>The products that can be bought with real money, with their prices and names.</summary>
	IEnumerable<(string Product, float Price, string Name)> Products =>
		world.MoneyPacks.Products.Concat(world.GiftBags.Products)
			.Concat(world.Offers.Message.Configs.Select(static p => (p.GoogleId, p.Price, "")))
			.Concat(world.CyclePacks.Configs.Select(static p => (p.GoogleId, p.Price, "")))
			.Where(static p => p.Item2 > 0);

	/// <summary>
	/// Only "pay" uses up the answer chosen in the control panel; the other actions ignore it.
	/// </summary>
	public override SandboxReply? Handle(string action, SandboxQuery query) => action switch
	{
		"products" => SandboxReply.Json(Products.Select(static p => new
		{
			id = p.Product,
			price = p.Price.ToString("$0.00", CultureInfo.InvariantCulture),
			name = p.Name,
		})),
		"pay" => Pay(query["buyer"], query["attempt"], query["product"]),
		"open" => Receipts(orders.FindAll(o => !o.Consumed && o.Buyer == query["buyer"]), forged: false),
		"consume" => Consume(query["buyer"], query["token"]),
		_ => null,
	};

	SandboxReply Pay(string buyer, string attempt, string product)
	{
		// Taken before the checks, so a refused request also resets the next answer to normal.
		var answer = TakeAnswer();
		if (answer == SandboxAnswer.Refused || buyer.Length == 0 || !Products.Any(p => p.Product == product))
			return SandboxReply.Json(new { refused = true });

		var order = orders.Find(o => o.Buyer == buyer && o.Attempt == attempt && o.Product == product);
		if (order == null)
		{
			order = new("play-" + Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(8)), buyer, attempt, product,
				DateTimeOffset.FromUnixTimeSeconds(world.Now).ToString("u", CultureInfo.InvariantCulture), Consumed: false);
			// Orders are appended, so the first consumed one is the oldest. If none is consumed,
			// FindIndex returns -1, which becomes 0, and the oldest open order is dropped.
			if (orders.Count >= MaxOrders)
				orders.RemoveAt(Math.Max(0, orders.FindIndex(static o => o.Consumed)));
			orders.Add(order);
			Save();
		}
		// The order is already saved here, so after a lost response the client can still get its
		// receipt through "open".
		return answer switch
		{
			SandboxAnswer.Lost => SandboxReply.NoAnswer,
			SandboxAnswer.Twice => Receipts([order, order], forged: false),
			_ => Receipts([order], answer == SandboxAnswer.Forged),
		};
	}

	SandboxReply Receipts(List<Order> paid, bool forged) => SandboxReply.Json(new
	{
		receipts = paid.Select(o =>
		{
			// The signature covers this exact string, so it must be sent unchanged. The purchase
			// token equals the order id, which Consume looks up.
			var data = JsonSerializer.Serialize(new { orderId = o.Id, productId = o.Product, purchaseToken = o.Id });
			return new { product = o.Product, data, signature = keys.Sign(Signatures.Store, data, forged) };
		}),
	});

	SandboxReply Consume(string buyer, string token)
	{
		var index = orders.FindIndex(o => o.Id == token && o.Buyer == buyer);
		// Repeating the request skips the save but still reports success. An unknown token or
		// another buyer's token gives false.
		if (index >= 0 && !orders[index].Consumed)
		{
			orders[index] = orders[index] with { Consumed = true };
			Save();
		}
		return SandboxReply.Json(new { consumed = index >= 0 });
	}

	void Save() => SafeFile.Write(file, JsonSerializer.Serialize(orders));
}
