using System.Globalization;
using Zt4Proto;

namespace Server;

/// <summary>Everything that the game is told unasked after a login, in the order in which it can use it.</summary>
sealed class Welcome(World world)
{
	public void Send(Session session)
	{
		var player = session.Player;
		var catalogues = world.Catalogues;

		// The names of all items come before anything that names one.
		session.Send(catalogues.Items.Message);
		session.Send(new PlayerGoodsUpdateMsg { EnergyLimitAdd = player.EnergyLimitAdd });
		session.Send(catalogues.Skills.Message);
		session.Send(new MySkillRecordMsg { Skills = { player.Skills.Values }, Grooves = { player.Slots } });
		session.Send(catalogues.Chests.Message);
		session.Send(new ChestRecordMsg { NextResetFreeTime = world.NextMidnight });
		session.Send(Stadiums(player, player.Stadium));
		session.Send(Tutorial(player));
		session.Send(Level(player));
	}

	/// <param name="shown">Highest stadium that the player has seen open: if it is below the highest one, the game celebrates.</param>
	public LoadStadiumsMsg Stadiums(Player player, int shown) => new()
	{
		UserId = player.Id,
		MaxStaNum = (uint)player.Stadium,
		PreStaNum = (uint)shown,
		AllStadiumData = world.Catalogues.Stadiums.Message,
	};

	/// <summary>Every entry ends with a comma; without the last one the game would forget them all.</summary>
	static TutorialMsg Tutorial(Player player) => new()
	{
		TutorialInfo = string.Concat(player.Tutorial.Select(t => string.Create(CultureInfo.InvariantCulture, $"{t.Key}:{t.Value},"))),
	};

	public static PlayerLevelRecord Level(Player player) => new()
	{
		MatchTatalCount = player.Matches.Played,
		Level = player.Level,
		CurLvMatchCount = player.LevelMatches,
	};
}
