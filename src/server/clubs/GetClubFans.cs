using Zt4Proto;

namespace Server;

/// <summary>Unknown clubs are answered with 0, or they would never be asked about again.</summary>
sealed class GetClubFans : Handler<ClubSimpleMsg>
{
	protected override void Handle(Session session, ClubSimpleMsg ask) =>
		session.Send(new ClubSimpleMsg { ClubId = ask.ClubId, TotalFans = World.Clubs.Find(ask.ClubId) is { } club ? (uint)World.Clubs.TotalFans(club) : 0 });
}
