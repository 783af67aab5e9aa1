using Zt4Proto;

namespace Server;

/// <summary>Founds a club and sends its data to the client. Only a refused request is answered with a CreateClubMsg.</summary>
sealed class FoundClub : Handler<CreateClubMsg>
{
	protected override void Handle(Session session, CreateClubMsg request)
	{
		var player = session.Player;
		var rules = World.Clubs.Rules;
		if (player.Club != 0 || !rules.IsValidName(request.ClubName) || !World.Clubs.IsNameFree(request.ClubName)
			|| !rules.AreValidEmblems(request.Flag1, request.Flag1Color, request.Flag2, request.Flag2Color)
			|| !World.Wallet.PayDiamonds(player, rules.FoundingCost, "club founded"))
		{
			session.Send(new CreateClubMsg { ClubName = request.ClubName });
			return;
		}

		World.Clubs.CreateClub(player, request);
		World.Clubs.PayFirstClubBonus(player);
		World.Profiles.Push(session, PLAYER_DATA.PpDiamond);
		World.Clubs.SendClubData(session);
	}
}
