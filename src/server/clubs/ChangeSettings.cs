/*
 * Applies the sections present in a president's request to the club, skipping those that fail
 * their check, then sends the stored settings to the members if anything changed.
 */
using Zt4Proto;

namespace Server;

/// <summary>Changes the settings of the player's club.</summary>
sealed class ChangeSettings : ClubHandler<ClubChangeBaseSetMsg>
{
	protected override void Handle(Session session, Club club, ClubJobPos job, ClubChangeBaseSetMsg request)
	{
		if (job != ClubJobPos.Cdr)
			return;

		// Keeps the old values, because the club is edited in place and both the change check and
		// the notice check compare against them.
		var before = club.Clone();
		if (request.JoinSwitch is { } join && Enum.IsDefined(join.JoinSwitch))
			(club.Join, club.JoinFans) = (join.JoinSwitch, ClubRules.JoinFans(join.JoinCondition));
		if (request.NoticeBoard is { } notice)
			club.Notice = World.Clubs.Rules.Notice(notice.NoticeBoard);
		if (request.Nation is { } nation && World.Nations.Has(nation.Nation))
			club.Nation = nation.Nation;
		if (request.Flag is { } flag && World.Clubs.Rules.AreValidEmblems(flag.Flag1, flag.Flag1Color, flag.Flag2, flag.Flag2Color))
			(club.Flag1, club.Flag1Color, club.Flag2, club.Flag2Color) = (flag.Flag1, flag.Flag1Color, flag.Flag2, flag.Flag2Color);
		if (club.Equals(before))
			return;

		// Sends the values from the club instead of the request, since the fan condition may have
		// been clamped and the notice cleaned.
		World.Clubs.SendToMembers(club, new ClubChangeBaseSetMsg
		{
			Succeeded = true,
			JoinSwitch = new() { JoinSwitch = club.Join, JoinCondition = club.JoinFans },
			NoticeBoard = new() { NoticeBoard = club.Notice },
			Nation = new() { Nation = club.Nation },
			Flag = new() { Flag1 = club.Flag1, Flag1Color = club.Flag1Color, Flag2 = club.Flag2, Flag2Color = club.Flag2Color },
		});
		if (club.Notice != before.Notice)
			World.Clubs.AddNote(club, new()
			{
				Type = ClubBroadCastType.CctNoticeBoard,
				OperatorName = session.Player.Nickname,
				TargetName = club.Notice,
			});
	}
}
