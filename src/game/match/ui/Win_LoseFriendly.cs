using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Shows the result of a match by invitation, a practice match or a match that a player has left early. After a match by invitation, both
/// players can ask for a rematch with the same rules, which starts when both have asked.
/// </summary>
public sealed class Win_LoseFriendly : UIWindowBase
{
	Action? goBack;

	/// <summary>
	/// The player's league points, fans and energy at the moment they gave up the match. Needed to show what this has cost them. Null if the
	/// player didn't give up.
	/// </summary>
	ValuesAtGiveUp? valuesAtGiveUp;

	sealed record ValuesAtGiveUp(int CoinsGained, int Points, uint Fans, uint Energy)
	{
		uint minEnergy = Energy;

		static PlayerData Me => HubPart.Me;

		public static ValuesAtGiveUp Now =>
			new(Game.Instance.Session.CoinsGained, DataCenter.Instance.Login.LeaguePoints, Me.Fans, Me.Energy);

		/// <summary>
		/// Shows the coins, league points, fans and energy that the player has lost by giving up the match. If energy regenerates while the
		/// window is open, the displayed loss stays the same.
		/// </summary>
		/// <returns>Whether giving up has cost the player anything</returns>
		public bool ShowLoss(MatchBalance balance)
		{
			minEnergy = Math.Min(minEnergy, Me.Energy);
			return balance.Show(CoinsGained, DataCenter.Instance.Login.LeaguePoints - Points,
				(int)Me.Fans - (int)Fans, (int)minEnergy - (int)Energy);
		}
	}

	/// <summary>The invitation that led to this match. A rematch uses the same rules. Null if the player can't ask for a rematch.</summary>
	InviteFightMsg? invitation;

	string opponentName = "";

	/// <summary>The text that explains the result of the match.</summary>
	string outcomeText = "";

	bool opponentLeft;

	/// <summary>How long the player still waits for the opponent to accept a rematch, in seconds.</summary>
	int secondsLeft;

	Routine? countdown;

	public Image? winResultImage { get; set; }

	public Image? loseResultImage { get; set; }

	public Text? resultText1 { get; set; }

	public Text? resultText2 { get; set; }

	public Text? desc2Text { get; set; }

	public Text? playerNameText { get; set; }

	public Button? returnButton { get; set; }

	public override bool EnabledBlock => false;

	/// <summary>Whether the opponent has asked for a rematch.</summary>
	public bool HasRematchRequest => invitation != null && ChatManager.Instance.PendingRematch(ChatManager.OpponentOf(invitation)) != null;

	ChatType Channel => invitation?.IsClubFight == true ? ChatType.Club : ChatType.World;

	public static void Open(Action goHome) => ViewManager.Instance.OpenWindow(WindowID.Win_LoseFriendly, [goHome]);

	/// <summary>Shows the result in the hub after the opponent has left the match early.</summary>
	/// <param name="score">The score when the opponent left</param>
	public static void OpenUnfinished(string score) => ViewManager.Instance.OpenWindow(WindowID.Win_LoseFriendly, [null, score]);

	/// <summary>
	/// Shows the result in the hub after the player has given up the match. The lost coins, points, fans and energy appear when the server has
	/// reported them.
	/// </summary>
	public static void OpenGivenUp(string score) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_LoseFriendly, [null, score, ValuesAtGiveUp.Now]);

	public override void OnOpen(object?[] paras)
	{
		goBack = paras.FirstOrDefault() as Action;
		var opponent = DataCenter.Instance.OppPlayerMsg?.BasicData;
		invitation = Game.Instance.IsInviteFight && opponent != null ? ChatManager.Instance.LastFightAgainst(opponent.Id) : null;
		var scoreOfUnfinishedMatch = paras.ElementAtOrDefault(1) as string;
		valuesAtGiveUp = paras.ElementAtOrDefault(2) as ValuesAtGiveUp;
		ShowLoss();
		this.SetText("Score", scoreOfUnfinishedMatch ?? Game.Instance.Score);
		SetButtons();
		opponentName = opponent?.Nickname ?? "";
		var hasGivenUp = valuesAtGiveUp != null;
		if (playerNameText != null)
			playerNameText.Value = hasGivenUp ? TextManager.Instance["TXT_Game_GivenUp"] : opponentName;

		// If the opponent leaves, the player wins, as in any other match.
		opponentLeft = !hasGivenUp && scoreOfUnfinishedMatch != null;
		var won = opponentLeft || !hasGivenUp && Game.Instance.WinGame;
		Write(resultText1, Texts.VictoryOver);
		Write(resultText2, Texts.DefeatAgainst);
		outcomeText = hasGivenUp ? "" : TextManager.Instance[opponentLeft ? Texts.OtherPlayerLeft : won ? Texts.FriendlyWon
			: !VC_Result.IsDecided ? "TXT_Game_AwayFromFriendly" : invitation != null ? Texts.FriendlyLost : Texts.KeepPlaying];
		ShowRematchState();
		Show(resultText1, won);
		Show(winResultImage, won);
		Show(resultText2, !won && !hasGivenUp);
		Show(loseResultImage, !won);
		this.SetSprite("BG", won ? "UI/Match/bg_win" : "UI/Match/bg_lose");

		static void Write(Text? text, string id)
		{
			if (text != null)
				text.Value = TextManager.Instance[id];
		}

		static void Show(Component? part, bool show)
		{
			if (part != null)
				part.Node.Active = show;
		}
	}

	/// <summary>Shows what the player has lost by giving up. Matches by invitation cost nothing.</summary>
	void ShowLoss()
	{
		var hasLoss = valuesAtGiveUp?.ShowLoss(Node.GetBelow<MatchBalance>()!) == true && invitation == null;
		this.SetShown("Loss", hasLoss);
		desc2Text?.Node.Active = !hasLoss;
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message.OpCode() == OPCODE_GAME.MsgMyPlayerDateChanged)
			ShowLoss();
		if (invitation == null || message is not InviteFightMsg newInvitation
			|| ChatManager.OpponentOf(newInvitation) != ChatManager.OpponentOf(invitation))
			return;
		// At first, the window only says that the opponent has left. Replace this text when the server sends the reason, a moment after the end
		// of the match.
		if (newInvitation.MessageId == invitation.MessageId && opponentLeft)
			outcomeText = ChatManager.FailureText(newInvitation);
		else if (newInvitation.MessageId != invitation.MessageId
			&& newInvitation.InviteFightGameState?.FightPhase == InviteFightPhase.AbnormalExit)
			outcomeText = newInvitation.Error == InviteFightError.TimeOut && newInvitation.InviterId == DataCenter.Instance.MyId
				? Fill("TXT_Chat_NoAnswer")
				: Fill("TXT_Match_NotComing");
		ShowRematchState();
	}

	string Fill(string id) => TextManager.Instance.Fill(id, opponentName);

	/// <summary>Shows that the player is waiting for the opponent to accept a rematch, or that the opponent wants one.</summary>
	void ShowRematchState()
	{
		var isWaiting = invitation != null && ChatManager.Instance.PendingRematch(DataCenter.Instance.MyId) != null;
		var isWanted = HasRematchRequest;
		desc2Text?.Value = isWaiting ? $"{Fill(Texts.WaitingForPlayer)} {secondsLeft}" : isWanted ? Fill("TXT_Match_WantsAgain") : outcomeText;
		desc2Text?.Colour = Styles.Colour(isWanted ? "gold" : "white");
		if (Node.Get<Button>("RematchButton") is not { } button)
			return;
		button.Interactable = !isWaiting;
		button.Node.GetOrAdd<Pulse>().Enabled = isWanted;
	}

	void SetButtons()
	{
		this.SetText("BackText", TextManager.Instance[valuesAtGiveUp == null ? Texts.Back : Texts.Home]);
		returnButton?.SetClick(Leave);
		this.SetButton("LeaveButton", null, Leave);
		this.SetButton("RematchButton", null, RequestRematch);
		returnButton?.Node.Active = invitation == null;
		this.SetShown("LeaveButton", invitation != null);
		this.SetShown("RematchButton", invitation != null);
	}

	public override void OnBackKey() => Leave();

	void Leave()
	{
		if (invitation != null && ChatManager.Instance.PendingRematch(DataCenter.Instance.MyId) is { } ownRequest)
			ChatManager.Answer(ownRequest, InviteFightPhase.InviterGiveUp);
		CloseWindow();
		goBack?.Invoke();
		if (invitation != null)
			Win_Chat.Open(Channel);
	}

	void RequestRematch()
	{
		Node.Get<Button>("RematchButton")!.Interactable = false;
		countdown?.Stop();
		countdown = StartRoutine(CountDown());
		ChatManager.RequestRematch(invitation!);
	}

	IEnumerator CountDown()
	{
		for (secondsLeft = MatchRule.FriendTimeout; secondsLeft > 1; secondsLeft--)
		{
			yield return Wait.Seconds(1);
			ShowRematchState();
		}
	}
}
