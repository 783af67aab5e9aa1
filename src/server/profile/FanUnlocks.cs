using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>Unlocks stadiums, skill slots and jerseys when a player has enough fans.</summary>
sealed class FanUnlocks(World world)
{
	public void Update(Session session)
	{
		var player = session.Player;
		foreach (var slot in UnlockStadiums(player))
			session.Send(new UnlockGrooveMsg { GroovePos = slot.GroovePos, Succeeded = true });
		UnlockKits(player).ForEach(session.Send);
	}

	/// <summary>
	/// Unlocks all stadiums and jerseys for which the player already has enough fans, because the required numbers may have changed.
	/// </summary>
	public void AddMissing(Player player)
	{
		// Earlier versions stored which jerseys are marked as new. Remove these marks.
		foreach (var kit in player.Wardrobe.Kits.Values)
			kit.IsNew = false;
		UnlockStadiums(player);
		UnlockKits(player);
	}

	/// <summary>
	/// Unlocks the stadiums for which the player has enough fans, and the skill slots that come with these stadiums. Returns the newly
	/// unlocked skill slots.
	/// </summary>
	List<SkillGroove> UnlockStadiums(Player player)
	{
		player.Stadium = Math.Max(player.Stadium, world.Catalogues.Stadiums.HighestUnlocked(player.Fans));
		var stadiums = world.Catalogues.Skills.SlotStadiums;
		List<SkillGroove> opened =
			[.. player.Slots.Where(s => s.GrooveState == GrooveState.Locked && stadiums[s.GroovePos] <= player.Stadium)];
		opened.ForEach(s => s.GrooveState = GrooveState.Opened);
		return opened;
	}

	/// <summary>Unlocks the jerseys for which the player has enough fans, and the matching shorts.</summary>
	/// <returns>The messages that tell the client about the new items</returns>
	List<IMessage> UnlockKits(Player player)
	{
		List<IMessage> messages = [];
		var kits = player.Wardrobe.Kits;
		foreach (var shirt in world.Catalogues.Wear.Kits.Values)
		{
			if (shirt.Part != Part.Jersey || shirt.UnlockFans == 0 || shirt.UnlockFans > player.Fans)
				continue;

			uint[] missing = [.. new[] { shirt.Id, shirt.PairId }.Where(id => kits.GetValueOrDefault(id)?.FragCount != -1)];
			if (missing.Length == 0)
				continue;

			var isFresh = missing.Length == 2 && !missing.Any(kits.ContainsKey);
			foreach (var id in missing)
				kits[id] = new() { JerseyId = id, FragCount = -1 };
			// Only mark the clothes as new in this message, not in the player's stored record.
			var records = missing.Select(id => new JerseyRecord(kits[id]) { IsNew = true });
			messages.Add(isFresh ? new UnlockedJerseyAndShorts { JerseyRecords = { records } } : new GainJerseyMsg { Jerseys = { records } });
		}
		return messages;
	}
}
