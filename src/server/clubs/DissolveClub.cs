using Zt4Proto;

namespace Server;

/// <summary>Dissolves a club if its president asks for it.</summary>
sealed class DissolveClub : ClubHandler<DissolveClubMsg>
{
	protected override void Handle(Session session, Club club, ClubJobPos job, DissolveClubMsg request)
	{
		if (job == ClubJobPos.Cdr)
			World.Clubs.Dissolve(club);
	}
}
