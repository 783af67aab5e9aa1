using Zt4Proto;

namespace Server;

/// <summary>Sends how many fans a club has.</summary>
sealed class GetClubFans : Handler<ClubSimpleMsg>
{
	protected override void Handle(Session session, ClubSimpleMsg request) =>
		session.Send(new ClubSimpleMsg { ClubId = request.ClubId, TotalFans = World.Clubs.Find(request.ClubId) is { } club ? (uint)World.Clubs.TotalFans(club) : 0 });
}
