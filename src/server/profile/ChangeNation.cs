using Zt4Proto;

namespace Server;

sealed class ChangeNation : Handler<ChangeUserNation>
{
	/// <summary>The code of the neutral flag.</summary>
	const string NoCountry = "ZZ";

	protected override void Handle(Session session, ChangeUserNation message)
	{
		if (message.NationName == NoCountry || World.Nations.Has(message.NationName))
			session.Player.Nation = message.NationName;
		// The client may show an outdated nation after a reconnect, so always send the current one.
		World.Profiles.Push(session, PLAYER_DATA.PpNation);
	}
}
