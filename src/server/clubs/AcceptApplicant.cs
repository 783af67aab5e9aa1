using Zt4Proto;

namespace Server;

sealed class AcceptApplicant : ClubHandler<JoinClubPassMsg>
{
	protected override void Handle(Session session, Club club, ClubJobPos job, JoinClubPassMsg ask)
	{
		var isAllowed = job is ClubJobPos.Cdr or ClubJobPos.ViceCdr && club.Requests.Any(r => r.UserId == ask.UserId);
		Clubs.RemoveRequest(club, ask.UserId);
		var joins = isAllowed && World.Players.Find(ask.UserId) is { Club: 0 } player && club.Members.Count < World.Clubs.Rules.MostMembers ? player : null;
		if (joins != null)
			World.Clubs.Join(club, joins);
		session.Send(new JoinClubPassMsg { UserId = ask.UserId, Succeeded = joins != null });
	}
}
