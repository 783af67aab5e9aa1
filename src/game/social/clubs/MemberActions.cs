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
		PlayerDetailedInfo player, ClubJobPos mine, ClubJobPos theirs)
	{
		var data = DataCenter.Instance;
		ClubChatSysMsg note = new() { TargetName = player.Nickname };
		var remove = (Texts.RemoveMember, "icon_clubremove", Texts.RemoveMemberQuestion,
			(IMessage)new KickOutClubMemberMsg { UserId = player.UserId, SysMsg = note });
		return (mine, theirs) switch
		{
			(ClubJobPos.Cdr, ClubJobPos.ViceCdr) =>
			[
				remove,
				(Texts.DemoteMember, "icon_clubdemote", Texts.DemoteMemberQuestion, Job(ClubJobPos.NormalMember)),
				(Texts.HandOverClub, "icon_clubowner", Texts.HandOverClubQuestion, Job(ClubJobPos.Cdr)),
			],
			(ClubJobPos.Cdr, ClubJobPos.NormalMember) when data.Login.viceCdrNum < (data.Login.clubConfigMsg?.MaxViceCdrCount ?? 0) =>
				[remove, (Texts.PromoteMember, "icon_clubpromote", Texts.PromoteMemberQuestion, Job(ClubJobPos.ViceCdr))],
			(ClubJobPos.Cdr or ClubJobPos.ViceCdr, ClubJobPos.NormalMember) => [remove],
			_ => [],
		};

		IMessage Job(ClubJobPos job) => new ClubChangeJobPos { UserId = player.UserId, JobPos = job, SysMsg = note };
	}
}
