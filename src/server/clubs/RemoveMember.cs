using Zt4Proto;

namespace Server;

/// <summary>Lets the president or a vice-president remove a member from the club.</summary>
sealed class RemoveMember : ClubHandler<KickOutClubMemberMsg>
{
	protected override void Handle(Session session, Club club, ClubJobPos job, KickOutClubMemberMsg request)
	{
		var targetJob = Clubs.Job(club, request.UserId);
		var isAllowed = request.UserId != session.PlayerId && targetJob != ClubJobPos.NoJobPos
			&& (job == ClubJobPos.Cdr || job == ClubJobPos.ViceCdr && targetJob == ClubJobPos.NormalMember);
		if (!isAllowed || World.FindAnyone(request.UserId) is not { } player)
		{
			// If the player isn't allowed to remove this member, leave the member's id out of the response. Otherwise, the client would
			// treat the member as removed.
			session.Send(new KickOutClubMemberMsg());
			return;
		}

		World.Clubs.Leave(club, player, ClubState.KickedOut, new KickOutClubMemberMsg { Succeeded = true, UserId = player.Id });
		if (!World.Robots.IsPermanent(player.Id) && !World.Online.ContainsKey(player.Id))
			World.Mailbox.Post(player, MailKind.ClubRemoved, []);
		World.Clubs.AddNote(club, new()
		{
			Type = ClubBroadCastType.CctKickOut,
			OperatorName = session.Player.Nickname,
			TargetName = player.Nickname,
			JobPos = job,
		});
		session.Send(World.Clubs.OwnClubData(session.Player));
	}
}
