using Zt4Proto;

namespace Server;

/// <summary>
/// Sends how many fans a club has, or 0 if the club doesn't exist. Always respond, because the client doesn't repeat the request.
/// </summary>
sealed class GetClubFans : Handler<ClubSimpleMsg>
{
	protected override void Handle(Session session, ClubSimpleMsg request) =>
		session.Send(new ClubSimpleMsg
		{
			ClubId = request.ClubId,
			TotalFans = World.Clubs.Find(request.ClubId) is { } club ? (uint)World.Clubs.TotalFans(club) : 0,
		});
}
