/*
 * Fills one chat row for a challenge, which has two faces. While the phase is below InviterGiveUp,
 * the row shows the declaration, the rules and a button that hands the challenge to ChatManager.
 * From then on it shows both players, their clubs, the score and a status text. Show decides this
 * anew from the message on each call and keeps no state of its own.
 */
using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A challenge to a match in the chat, with its rules and later its result.</summary>
public sealed class VC_InviteFight : ChatRow
{
	protected override void Show(IHaveSendTime message, string text, Vector2 size)
	{
		// The cast throws for any other message type, so this row must only be given challenges.
		var fight = (InviteFightMsg)message;
		var isOwnChallenge = fight.InviterId == DataCenter.Instance.MyId;
		// A challenge without a game state counts as a fresh invitation.
		var phase = fight.InviteFightGameState?.FightPhase ?? InviteFightPhase.Invite;
		var isOpen = phase < InviteFightPhase.InviterGiveUp;

		HeadSculptureUtility.UpdateHeadSculpture(Node.Get<RawImage>("headimage")!, fight.InviterHeadIcon, fight.InviterId, fight.Appearances);
		Node.Get<Button>("Head")?.SetClick(() => Game.Instance.SendExternalMsg(new PlayerDetailedInfoMsg { UserId = fight.InviterId }));
		this.ReplaceText("Name", fight.InviterName);
		this.ReplaceText("Time", TimeHelper.GetTimeSpanStr(fight.SendTime));
		// The icon numbers start at 1 and have two digits, so league level 0 loads icon_league01.
		GiftHelper.Show(Node, "LeagueLv", $"UI/LeagueIcon/icon_league{fight.InviterLeagueLv + 1:00}");
		CountryInfo.SetNationImage(Node.Get<Image>("Nation")!, fight.InviterNation);

		Node.FindChildRecursive("WaitFight")!.Active = isOpen;
		Node.FindChildRecursive("Fighting")!.Active = !isOpen;
		if (isOpen)
		{
			this.ReplaceText("inviteText", fight.Declaration.Length == 0 ? "" : $"“{EscapeMarkup(fight.Declaration)}”");
			string[] rules =
			[
				TextManager.Instance.Fill(Texts.RoundCount, fight.RoundCount),
				TextManager.Instance[fight.WindIsHave ? Texts.WithWind : Texts.WithoutWind],
				TextManager.Instance[fight.SkilIsHave ? Texts.WithSkills : Texts.WithoutSkills],
			];
			this.ReplaceText("RuleText", string.Join(" · ", rules));
			var accept = Node.Get<Button>("FriendFightButton")!;
			accept.Node.Active = !isOwnChallenge;
			accept.SetClick(() => ChatManager.AcceptChallenge(fight));
			return;
		}

		this.ReplaceText("player1Name", fight.InviterName);
		// If the message carries no responder name, ChatManager looks it up by the user ID.
		this.ReplaceText(
			"player2Name", fight.ResponerName.Length == 0 ? ChatManager.Instance.NameOf(fight.ResponseUserId) : fight.ResponerName);
		this.ReplaceText("player1Club", FormatClub(fight.InviterClubName));
		this.ReplaceText("player2Club", FormatClub(fight.ResponerClubName));
		var isFinished = phase == InviteFightPhase.NormalExit;
		// The state may only be dereferenced here because a challenge without one counts as
		// Invite, which must stay below InviterGiveUp in the enum so that the method has already
		// returned.
		var (inviterScore, responderScore) = (fight.InviteFightGameState!.InviterScore, fight.InviteFightGameState.ResponserScore);
		// A running match at 0 : 0 shows "VS", but a finished one shows its real score even if
		// nobody scored.
		this.ReplaceText("Score", isFinished || inviterScore + responderScore > 0 ? $"{inviterScore} : {responderScore}" : "VS");
		Node.FindChildRecursive("player1Result")!.Active = isFinished && inviterScore > responderScore;
		Node.FindChildRecursive("player2Result")!.Active = isFinished && inviterScore <= responderScore;
		this.ReplaceText("FightingStateText", phase == InviteFightPhase.Fighting ? TextManager.Instance[Texts.FriendlyInProgress]
			: isFinished ? ""
			: ChatManager.FailureText(fight));
	}

	static string FormatClub(string name) => $"[{(name.Length == 0 ? (string)TextManager.Instance[Texts.NoClub] : EscapeMarkup(name))}]";
}
