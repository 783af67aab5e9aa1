using Zt4Proto;

namespace Server;

/// <summary>Brings the own profile, and behind it, once a login, everything that the hub waits for: that is dear, and others wait meanwhile.</summary>
sealed class LoadProfile : Handler<LoadProfileMsg>
{
	protected override void Handle(Session session, LoadProfileMsg request)
	{
		var player = session.Player;
		var isFirst = !session.HasProfile;
		// Before anything is told: the last day may have left something.
		_ = World.Today(player);
		session.HasProfile = true;
		player.Unclaimed = false;
		World.FanUnlocks.AddMissing(player);
		session.Send(new LoadProfileMsg { BasicData = World.Profiles.Fill(player, Profiles.All), DataMask = Profiles.All });
		if (!isFirst)
			return;

		if (World.Matches.Expect(player.Id))
			session.Send(new FightStateMsg());
		World.Energy.ScheduleNextPoint(player);
		World.ClientSync.SendAll(session);
	}
}
