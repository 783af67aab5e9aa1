using Zt4Proto;

namespace Server;

/// <summary>Sells diamonds and coins for real money.</summary>
sealed class MoneyPacks
{
	readonly List<(string Product, GemContentData Data)> packs = [];

	public MoneyPacks(World world)
	{
		foreach (var row in world.Catalogues.Tables.Read("money-packs"))
			packs.Add((row.Text("google_id"), row.ToMessage<GemContentData>()));
	}

	/// <summary>
	/// Returns the packs that are sold for real money. The list also contains the card that removes ads, until the player claims it. The
	/// card is free after the player's first purchase.
	/// </summary>
	public StoreGemMsg Message(Player player) => new()
	{
		GemPacks =
		{
			packs.Skip(player.Shop.NoAds ? 1 : 0)
				.Select(p => new GemContentData(p.Data)
				{
					Doubled = p.Data.Doubled && !player.Shop.PacksBoughtDoubled.Contains(p.Data.Id),
				}),
		},
	};

	public IEnumerable<(string Product, float Price, string Name)> Products => packs.Select(static p => (p.Product, p.Data.Price, p.Data.Name));

	public GemContentData? Find(string product) => product.Length == 0 ? null : packs.Find(p => p.Product == product).Data;
}
