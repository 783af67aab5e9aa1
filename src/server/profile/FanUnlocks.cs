using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>What more fans open: stadiums, skill slots, kits.</summary>
sealed class FanUnlocks(World world)
{
	public void Update(Session session)
	{
		var player = session.Player;
		foreach (var slot in OpenStadiums(player))
			session.Send(new UnlockGrooveMsg { GroovePos = slot.GroovePos, Succeeded = true });
		OpenKits(player).ForEach(session.Send);
	}

	/// <summary>The tables may ask for fewer fans than when he was here last. His game is told of everything anyway.</summary>
	public void AddMissing(Player player)
	{
		// Stores of earlier versions keep the mark for ever.
		foreach (var kit in player.Wardrobe.Kits.Values)
			kit.IsNew = false;
		OpenStadiums(player);
		OpenKits(player);
	}

	/// <summary>The game learns of the stadium itself when the hub asks for the list.</summary>
	/// <returns>Skill slots that have opened with it.</returns>
	List<SkillGroove> OpenStadiums(Player player)
	{
		player.Stadium = Math.Max(player.Stadium, world.Catalogues.Stadiums.HighestUnlocked(player.Fans));
		List<SkillGroove> opened = [.. player.Slots.Where(s => s.GrooveState == GrooveState.Locked && world.Catalogues.Skills.SlotStadiums[s.GroovePos] <= player.Stadium)];
		opened.ForEach(s => s.GrooveState = GrooveState.Opened);
		return opened;
	}

	/// <summary>A shirt comes with its shorts. The game drops the whole pair if it knows one of them.</summary>
	/// <returns>what tells the game of them</returns>
	List<IMessage> OpenKits(Player player)
	{
		List<IMessage> news = [];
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
			// Only this once: what tells of them later must not mark them again.
			var records = missing.Select(id => new JerseyRecord(kits[id]) { IsNew = true });
			news.Add(isFresh ? new UnlockedJerseyAndShorts { JerseyRecords = { records } } : new GainJerseyMsg { Jerseys = { records } });
		}
		return news;
	}
}
