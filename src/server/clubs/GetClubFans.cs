using Zt4Proto;

namespace Server;

/// <summary>Unknown clubs are answered with 0, or they would never be asked about again.</summary>
sealed class GetClubFans : Handler<ClubSimpleMsg>
{
	protected override void Handle(Session session, ClubSimpleMsg request) =>
		session.Send(new ClubSimpleMsg { ClubId = request.ClubId, TotalFans = World.Clubs.Find(request.ClubId) is { } club ? (uint)World.Clubs.TotalFans(club) : 0 });
}
