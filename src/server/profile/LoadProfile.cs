using Zt4Proto;

namespace Server;

/// <summary>Sends the player's profile and, after a login, everything else that the client needs.</summary>
sealed class LoadProfile : Handler<LoadProfileMsg>
{
	protected override void Handle(Session session, LoadProfileMsg request)
	{
		var player = session.Player;
		var isFirst = !session.HasLoadedProfile;
		// Start the player's new day first. This settles the unclaimed rewards of the previous day, which can change the profile.
		_ = World.DailyCounters(player);
		session.HasLoadedProfile = true;
		player.Unclaimed = false;
		World.FanUnlocks.AddMissing(player);
		session.Send(new LoadProfileMsg { BasicData = World.Profiles.Message(player, Profiles.All), DataMask = Profiles.All });
		if (!isFirst)
			return;

		if (World.Matches.HasMatchOrResult(player.Id))
			session.Send(new FightStateMsg());
		World.Energy.ScheduleNextPoint(player);
		World.ClientSync.SendAll(session);
	}
}
