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
		// Always send the current nation, because the client may show an outdated one after a reconnect.
		World.Profiles.Push(session, PLAYER_DATA.PpNation);
	}
}
