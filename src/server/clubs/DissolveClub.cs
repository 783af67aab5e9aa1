using Zt4Proto;

namespace Server;

/// <summary>An open club view believes any answer, so a refusal gets none.</summary>
sealed class DissolveClub : ClubHandler<DissolveClubMsg>
{
	protected override void Handle(Session session, Club club, ClubJobPos job, DissolveClubMsg request)
	{
		if (job == ClubJobPos.Cdr)
			World.Clubs.Dissolve(club);
	}
}
