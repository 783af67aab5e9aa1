using Zt4Proto;

namespace Server;

sealed class AcceptApplicant : ClubHandler<JoinClubPassMsg>
{
	protected override void Handle(Session session, Club club, ClubJobPos job, JoinClubPassMsg ask)
	{
		var isAllowed = job is ClubJobPos.Cdr or ClubJobPos.ViceCdr;
		var joins = isAllowed && Clubs.HasApplied(club, ask.UserId) && World.FindAnyone(ask.UserId) is { } player && World.Clubs.Of(player) == null
			&& club.Members.Count < World.Clubs.Rules.MaxMembers ? player : null;
		if (isAllowed)
			Clubs.RemoveRequest(club, ask.UserId);
		if (joins != null)
			World.Clubs.Join(club, joins);
		session.Send(new JoinClubPassMsg { UserId = ask.UserId, Succeeded = joins != null });
	}
}
