/*
 * Fills the header of a club page from a club record and, if there is one, a list of its members.
 * SetClubInfo writes what the record holds first, then the two texts that need the members.
 * ReciveMessage makes the number of required fans throb when MsgJoinClubFiled arrives, and keeps
 * the running routine in pulse so that a repeated message doesn't start a second one.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows a club's emblem, name and most important numbers.</summary>
public sealed class VC_ClubInfoHeader : ViewComponetBase
{
	const float PulseScale = 1.2f, PulseTime = 1, Pause = 0.5f;

	Routine? pulse;

	/// <summary>Shows the emblem, the name and the most important numbers of a club.</summary>
	public void SetClubInfo(ClubRecord club, IReadOnlyCollection<ClubMemberRecord>? members)
	{
		ClubHelper.ShowEmblem(Node, club);
		Node.Get<Image>("Glow")!.Colour = ClubHelper.HexToColor(club.Flag2Color);
		CountryInfo.SetNationImage(Node.Get<Image>("Nation")!, club.Nation);
		this.SetText("ClubName", club.ClubName);
		this.SetText("LeaveWords", club.NoticeBoard.Length == 0 ? "" : $"“{ChatRow.EscapeMarkup(club.NoticeBoard)}”");
		this.SetText("ClubMemberAward", TextManager.Instance[club.JoinSwitch switch
		{
			JoinSwitch.JoinOn => Texts.ClubIsOpen,
			JoinSwitch.JoinNeedApproval => Texts.ClubIsOnRequest,
			_ => Texts.ClubIsClosed,
		}]);
		this.SetText("FansNeededText", Number(club.JoinCondition));
		this.SetText("CurrentLeagueRanking", Number(club.TotalFans));
		// Without members, the total of fans and the member count keep the text they already had.
		if (members == null)
			return;
		// Adds up as long, because a sum of int values throws on overflow. Number then caps the
		// result, so 3,000,000,000 fans show as 2,147,483,647.
		this.SetText("TotalFans", Number(members.Sum(static m => (long)m.CurrentFans)));
		this.SetText("MemberCount", string.Create(CultureInfo.InvariantCulture,
			$"{members.Count} / {DataCenter.Instance.Login.clubConfigMsg?.MaxClubMemberCount ?? club.MemberMaxCount}"));
	}

	static string Number(long value) => GetValueHelper.Instance.GetValue((int)Math.Min(value, int.MaxValue));

	public override void ReciveMessage(IMessage message)
	{
		if (message is not ClientInnerMsg { Opcode: OPCODE_GAME.MsgJoinClubFiled } || pulse is { Done: false }
			|| Node.Get<Text>("FansNeededText") is not { } fansText)
			return;
		fansText.Colour = Styles.Colour("salmon");
		pulse = ViewStartCourtine(Pulse(fansText.Node));
	}

	static IEnumerator Pulse(Node number)
	{
		// One beat takes 2.5 seconds: 1 to grow, 1 to shrink and a pause of 0.5. The loop runs
		// until the text's node is gone.
		while (!number.Gone)
		{
			Tween.Scale(number, new Vector3(PulseScale), PulseTime);
			yield return Wait.Seconds(PulseTime);
			Tween.Scale(number, Vector3.One, PulseTime);
			yield return Wait.Seconds(PulseTime + Pause);
		}
	}
}
