using Zt4Proto;

namespace Server;

/// <summary>
/// Renames the player's club. If the new name is refused, the response contains the old one, because the client displays the name from
/// every response.
/// </summary>
sealed class RenameClub : ClubHandler<ClubChangeNameMsg>
{
	protected override void Handle(Session session, Club club, ClubJobPos job, ClubChangeNameMsg request)
	{
		var rules = World.Clubs.Rules;
		var remaining = World.Clubs.RenameCooldownLeft(club);
		if (job != ClubJobPos.Cdr || remaining > 0 || !rules.IsValidName(request.Name) || !World.Clubs.IsNameFree(request.Name, club.Id))
		{
			session.Send(new ClubChangeNameMsg { Name = club.Name, ChangeNameRemainTime = remaining });
			return;
		}

		World.Clubs.Rename(club, request.Name);
		World.Clubs.SendToMembers(club, new ClubChangeNameMsg { Succeeded = true, Name = club.Name, ChangeNameRemainTime = rules.RenameCooldown });
		World.Clubs.AddNote(club, new() { Type = ClubBroadCastType.CctName, OperatorName = session.Player.Nickname, TargetName = club.Name });
	}
}
