using Zt4Proto;

namespace Server;

sealed class ChangeNation : Handler<ChangeUserNation>
{
	/// <summary>A flag that belongs to no country.</summary>
	const string NoCountry = "ZZ";

	protected override void Handle(Session session, ChangeUserNation message)
	{
		if (message.NationName == NoCountry || World.Nations.Has(message.NationName))
			session.Player.Nation = message.NationName;
		// After a broken link the game has just loaded the old one.
		World.Profiles.Push(session, PLAYER_DATA.PpNation);
	}
}
