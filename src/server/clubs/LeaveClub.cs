/*
 * Takes the player out of their club and records the departure in its chat.
 */
using Zt4Proto;

namespace Server;

sealed class LeaveClub : ClubHandler<ExitClubMsg>
{
	protected override void Handle(Session session, Club club, ClubJobPos job, ExitClubMsg request)
	{
		var player = session.Player;
		World.Clubs.Leave(club, player, ClubState.NoClub, new ExitClubMsg { Succeeded = true, ClubId = club.Id, UserId = player.Id });
		// Checked after leaving, so a club whose last member has just left gets no note.
		if (club.Members.Count > 0)
			World.Clubs.AddNote(club, new() { Type = ClubBroadCastType.CctExit, OperatorName = player.Nickname, TargetName = player.Nickname });
	}
}
