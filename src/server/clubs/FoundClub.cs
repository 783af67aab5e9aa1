using Zt4Proto;

namespace Server;

/// <summary>Founds a club. Success shows only through the club itself.</summary>
sealed class FoundClub : Handler<CreateClubMsg>
{
	protected override void Handle(Session session, CreateClubMsg ask)
	{
		var player = session.Player;
		var rules = World.Clubs.Rules;
		if (player.Club != 0 || !rules.IsValidName(ask.ClubName) || !World.Clubs.IsNameFree(ask.ClubName)
			|| !rules.AreValidEmblems(ask.Flag1, ask.Flag1Color, ask.Flag2, ask.Flag2Color)
			|| !World.Wallet.PayDiamonds(player, rules.Price, "club founded"))
		{
			session.Send(new CreateClubMsg { ClubName = ask.ClubName });
			return;
		}

		World.Clubs.Found(player, ask);
		World.Clubs.PayFirstClubBonus(player);
		World.Profiles.Push(session, PLAYER_DATA.PpDiamond);
		World.Clubs.SendClubData(session);
	}
}
