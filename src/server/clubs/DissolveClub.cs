using Zt4Proto;

namespace Server;

/// <summary>
/// Dissolves the club if the player is its president. Don't answer refused requests: the client would treat any reply as a success.
/// </summary>
sealed class DissolveClub : ClubHandler<DissolveClubMsg>
{
	protected override void Handle(Session session, Club club, ClubJobPos job, DissolveClubMsg request)
	{
		if (job == ClubJobPos.Cdr)
			World.Clubs.Dissolve(club);
	}
}
