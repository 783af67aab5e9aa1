using Zt4Proto;

namespace Server;

/// <summary>Brings the own profile, and behind it everything that the hub waits for.</summary>
sealed class LoadProfile : Handler<LoadProfileMsg>
{
	protected override void Handle(Session session, LoadProfileMsg ask)
	{
		var player = session.Player;
		session.HasProfile = true;
		player.Unclaimed = false;
		session.Send(new LoadProfileMsg { BasicData = World.Profiles.Fill(player, Profiles.All), DataMask = Profiles.All });
		World.Energy.Watch(player);
		World.Welcome.Send(session);
	}
}
