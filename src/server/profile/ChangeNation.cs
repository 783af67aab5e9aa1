using Zt4Proto;

namespace Server;

sealed class ChangeNation : Handler<ChangeUserNation>
{
	/// <summary>A flag that belongs to no country.</summary>
	const string NoCountry = "ZZ";

	protected override void Handle(Session session, ChangeUserNation told)
	{
		if (told.NationName == NoCountry || World.Nations.Has(told.NationName))
			session.Player.Nation = told.NationName;
		// After a broken link the game has just loaded the old one.
		World.Profiles.Push(session, PLAYER_DATA.PpNation);
	}
}
