using Zt4Proto;

namespace Server;

/// <summary>
/// Removes expired costume parts and jersey numbers from the players' outfits. Players can pay diamonds to renew expired costume parts.
/// </summary>
sealed class Expiry(World world)
{
	/// <summary>The special end time that marks a jersey number as permanent.</summary>
	public const ulong Forever = 3600;

	readonly WearCatalogue wear = world.Catalogues.Wear;
	readonly Dictionary<uint, Scheduler.Timer> timers = [];

	public bool IsValid(JerseyNumberRecord number) => number.ExpireTime == Forever || (long)number.ExpireTime > world.Now;

	public bool IsValid(CostumePartData part) => part.Combined && part.EndTime > world.Now;

	/// <summary>Removes expired costume parts and jersey numbers from the player's outfit, and schedules the next check.</summary>
	/// <param name="quietly">
	/// Whether to leave out the messages about removed items, because the caller sends the client the complete outfit anyway
	/// </param>
	/// <returns>Whether at least one jersey number has expired</returns>
	public bool TakeOffExpired(Session session, bool quietly = false)
	{
		var wardrobe = session.Player.Wardrobe;
		TakeOffParts(session, wardrobe, quietly);
		var hasNumberExpired = TakeOffNumbers(session, wardrobe, quietly);

		var id = session.PlayerId;
		if (timers.Remove(id, out var old))
			old.Cancel();
		if (NextExpiry(wardrobe) is { } end)
			timers[id] = world.Scheduler.At(end, () =>
			{
				timers.Remove(id);
				if (world.Online.TryGetValue(id, out var online))
					TakeOffExpired(online);
			});
		return hasNumberExpired;
	}

	static IEnumerable<JerseyRecord> KitsWithNumber(Wardrobe wardrobe) => wardrobe.Kits.Values.Where(k => k.NumberId != 0);

	long? NextExpiry(Wardrobe wardrobe)
	{
		var parts = wardrobe.WornParts.Select(p => wardrobe.Parts[p].EndTime);
		var numbers = KitsWithNumber(wardrobe).Where(k => wear.Numbers.GetValueOrDefault(k.NumberId) is { Special: true })
			.Select(k => (long)wardrobe.Numbers[k.NumberId].ExpireTime).Where(t => t != (long)Forever);
		return parts.Concat(numbers).Select(t => (long?)t).Min();
	}

	void TakeOffParts(Session session, Wardrobe wardrobe, bool quietly)
	{
		uint[] expiredParts = [.. wardrobe.WornParts.Where(p => !IsValid(wardrobe.Parts[p]))];
		if (expiredParts.Length == 0)
			return;

		foreach (var part in expiredParts)
			wardrobe.WornParts.Remove(part);
		if (!quietly)
			session.Send(new EquipedCostume { PartIds = { wardrobe.WornParts } });
		world.Profiles.Push(session, PLAYER_DATA.PpEnergy, PLAYER_DATA.PpAttributes);
	}

	bool TakeOffNumbers(Session session, Wardrobe wardrobe, bool quietly)
	{
		JerseyRecord[] expiredKits = [.. KitsWithNumber(wardrobe)
			.Where(k => wear.Numbers.GetValueOrDefault(k.NumberId) is { Special: true } && !IsValid(wardrobe.Numbers[k.NumberId]))];
		foreach (var kit in expiredKits)
			kit.NumberId = 0;
		if (expiredKits.Length == 0)
			return false;

		if (!quietly)
		{
			session.Send(new GainJerseyMsg { Jerseys = { expiredKits } });
			session.Send(new JerseyNumberRecordsMsg { JerseyNumbers = { wardrobe.Numbers.Values } });
		}
		world.Profiles.Push(session, PLAYER_DATA.PpAttributes);
		return true;
	}

	/// <summary>
	/// Renews expired costume parts for diamonds, either all of them or none. Returns the price, or 0 if nothing was renewed.
	/// </summary>
	public int Renew(Player player, CostumePartData[] parts)
	{
		if (parts.Any(p => !p.Combined || IsValid(p) || wear.Parts.GetValueOrDefault(p.PartId) is not { Renewable: true }))
			return 0;

		var cost = parts.Sum(p => wear.Parts[p.PartId].RenewalFee);
		if (cost == 0 || !world.Wallet.PayDiamonds(player, cost, "costume renewed"))
			return 0;

		foreach (var part in parts)
			part.EndTime = world.Now + wear.Parts[part.PartId].ValidTime;
		if (world.Online.TryGetValue(player.Id, out var session))
			world.Profiles.Push(session, PLAYER_DATA.PpDiamond);
		return cost;
	}

	/// <summary>Deletes expired costume parts that can't be renewed.</summary>
	public bool DeleteExpired(Session session)
	{
		var parts = session.Player.Wardrobe.Parts;
		var before = parts.Count;
		var expired = parts.Values.Where(p => p.Combined && !IsValid(p) && wear.Parts.GetValueOrDefault(p.PartId) is { Renewable: false });
		foreach (var part in expired.ToArray())
			parts.Remove(part.PartId);
		session.Send(new CostumeRecords { Costumes = { parts.Values } });
		return parts.Count < before;
	}
}
