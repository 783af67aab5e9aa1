using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

static class MemberActions
{
	/// <summary>
	/// Returns the actions that one club member can take on another, such as a promotion. The names and confirmation questions of these
	/// actions are text IDs.
	/// </summary>
	public static List<(string Name, string Icon, string Question, IMessage Request)> Of(
		PlayerDetailedInfo player, ClubJobPos ownRole, ClubJobPos otherRole)
	{
		var data = DataCenter.Instance;
		ClubChatSysMsg chatNews = new() { TargetName = player.Nickname };
		var remove = (Texts.RemoveMember, "icon_clubremove", Texts.RemoveMemberQuestion,
			(IMessage)new KickOutClubMemberMsg { UserId = player.UserId, SysMsg = chatNews });
		return (ownRole, otherRole) switch
		{
			(ClubJobPos.Cdr, ClubJobPos.ViceCdr) =>
			[
				remove,
				(Texts.DemoteMember, "icon_clubdemote", Texts.DemoteMemberQuestion, ChangeRole(ClubJobPos.NormalMember)),
				(Texts.HandOverClub, "icon_clubowner", Texts.HandOverClubQuestion, ChangeRole(ClubJobPos.Cdr)),
			],
			(ClubJobPos.Cdr, ClubJobPos.NormalMember) when data.Login.viceCdrNum < (data.Login.clubConfigMsg?.MaxViceCdrCount ?? 0) =>
				[remove, (Texts.PromoteMember, "icon_clubpromote", Texts.PromoteMemberQuestion, ChangeRole(ClubJobPos.ViceCdr))],
			(ClubJobPos.Cdr or ClubJobPos.ViceCdr, ClubJobPos.NormalMember) => [remove],
			_ => [],
		};

		IMessage ChangeRole(ClubJobPos role) => new ClubChangeJobPos { UserId = player.UserId, JobPos = role, SysMsg = chatNews };
	}
}
