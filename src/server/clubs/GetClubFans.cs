using Zt4Proto;

namespace Server;

/// <summary>Sends the number of a club's fans. Always reply, because the client waits for the reply before its next request.</summary>
sealed class GetClubFans : Handler<ClubSimpleMsg>
{
	protected override void Handle(Session session, ClubSimpleMsg request) =>
		session.Send(new ClubSimpleMsg { ClubId = request.ClubId, TotalFans = World.Clubs.Find(request.ClubId) is { } club ? (uint)World.Clubs.TotalFans(club) : 0 });
}
