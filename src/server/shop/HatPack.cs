using Zt4Proto;

namespace Server;

/// <summary>Gives players a free pack on the third day on which they log in.</summary>
sealed class HatPack(World world)
{
	/// <summary>
	/// The id of the starter pack. The free pack for the third day uses the same id, so that the client removes the starter pack from the
	/// store.
	/// </summary>
	const uint PackId = 10001;

	readonly int days = world.Settings.Int("HatPackGetRecord", "maxday");
	readonly List<Grant> rewards = world.Settings.Grants("GetHatPack", "rewards");

	bool IsNewDay(Shop shop) => World.IsOutdated(shop.HatPackLastLoginDay, world.Day);

	public HatPackGetRecord CountLoginDay(Player player)
	{
		var shop = player.Shop;
		if (IsNewDay(shop) && shop.HatPackLoginDays < days)
			(shop.HatPackLastLoginDay, shop.HatPackLoginDays) = (world.Day, shop.HatPackLoginDays + 1);
		return new()
		{
			Maxday = days,
			Haveloginday = shop.HatPackLoginDays,
			Ishaveget = shop.HatPackTaken,
			TodayHaveLogin = !IsNewDay(shop),
		};
	}

	public GetHatPack Take(Session session)
	{
		var shop = session.Player.Shop;
		if (shop.HatPackTaken || shop.HatPackLoginDays < days || !IsNewDay(shop))
			return new() { Hatpack = new() };

		shop.HatPackTaken = true;
		var gifts = world.Gifts.GiveInAnswer(session, rewards, "third day");
		return new()
		{
			IsSuccessed = true,
			Hatpack = new() { PackageId = PackId, Success = true, PackageContent = { gifts.Select(g => g.AsPackage()) } },
		};
	}
}
