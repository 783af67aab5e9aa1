using Zt4Proto;

namespace Server;

/// <summary>Sends the data of a club and its members.</summary>
sealed class GetClub : Handler<OtherClubDataMsg>
{
	protected override void Handle(Session session, OtherClubDataMsg request)
	{
		var answer = new OtherClubDataMsg { ClubId = request.ClubId };
		if (World.Clubs.Find(request.ClubId) is { } club)
		{
			answer.Club = World.Clubs.Record(club);
			answer.Members.AddRange(World.Clubs.Members(club));
		}
		session.Send(answer);
	}
}
