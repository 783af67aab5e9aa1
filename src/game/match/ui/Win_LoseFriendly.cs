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
	Stake? stake;

	sealed record Stake(int CoinsGained, int Points, uint Fans, uint Energy)
	{
		uint leastEnergy = Energy;

		static PlayerData Me => HubPart.Me;

		public static Stake Now => new(Game.Instance.Session.CoinsGained, DataCenter.Instance.Login.LeaguePoints, Me.Fans, Me.Energy);

		/// <summary>
		/// Shows the coins, league points, fans and energy that the player has lost by giving up the match. If energy regenerates while the
		/// window is open, the displayed loss stays the same.
		/// </summary>
		/// <returns>Whether giving up has cost the player anything</returns>
		public bool ShowLoss(MatchBalance loss)
		{
			leastEnergy = Math.Min(leastEnergy, Me.Energy);
			return loss.Show(CoinsGained, DataCenter.Instance.Login.LeaguePoints - Points,
				(int)Me.Fans - (int)Fans, (int)leastEnergy - (int)Energy);
		}
	}

	/// <summary>The invitation that led to this match. A rematch uses the same rules. Null if the player can't ask for a rematch.</summary>
	InviteFightMsg? fight;

	string opponentName = "";

	/// <summary>The text that explains the result of the match.</summary>
	string outcome = "";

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
	public bool HasRematchRequest => fight != null && ChatManager.Instance.PendingRematch(ChatManager.OpponentOf(fight)) != null;

	ChatType Channel => fight?.IsClubFight == true ? ChatType.Club : ChatType.World;

	public static void Open(Action goHome) => ViewManager.Instance.OpenWindow(WindowID.Win_LoseFriendly, [goHome]);

	/// <summary>Shows the result in the hub after the opponent has left the match early.</summary>
	/// <param name="score">The score when the opponent left</param>
	public static void OpenUnfinished(string score) => ViewManager.Instance.OpenWindow(WindowID.Win_LoseFriendly, [null, score]);

	/// <summary>
	/// Shows the result in the hub after the player has given up the match. The lost coins, points, fans and energy appear when the server has
	/// reported them.
	/// </summary>
	public static void OpenGivenUp(string score) => ViewManager.Instance.OpenWindow(WindowID.Win_LoseFriendly, [null, score, Stake.Now]);

	public override void OnOpen(object?[] paras)
	{
		goBack = paras.FirstOrDefault() as Action;
		var opponent = DataCenter.Instance.OppPlayerMsg?.BasicData;
		fight = Game.Instance.IsInviteFight && opponent != null ? ChatManager.Instance.LastFightAgainst(opponent.Id) : null;
		var unfinished = paras.ElementAtOrDefault(1) as string;
		stake = paras.ElementAtOrDefault(2) as Stake;
		ShowLoss();
		this.SetText("Score", unfinished ?? Game.Instance.Score);
		SetButtons();
		opponentName = opponent?.Nickname ?? "";
		var givenUp = stake != null;
		if (playerNameText != null)
			playerNameText.Value = givenUp ? TextManager.Instance["TXT_Game_GivenUp"] : opponentName;

		// If the opponent leaves, the player wins, as in any other match.
		opponentLeft = !givenUp && unfinished != null;
		var won = opponentLeft || !givenUp && Game.Instance.WinGame;
		Write(resultText1, Texts.VictoryOver);
		Write(resultText2, Texts.DefeatAgainst);
		outcome = givenUp ? "" : TextManager.Instance[opponentLeft ? Texts.OtherPlayerLeft : won ? Texts.FriendlyWon
			: !VC_Result.IsDecided ? "TXT_Game_AwayFromFriendly" : fight != null ? Texts.FriendlyLost : Texts.KeepPlaying];
		ShowRematchState();
		Show(resultText1, won);
		Show(winResultImage, won);
		Show(resultText2, !won && !givenUp);
		Show(loseResultImage, !won);
		this.SetPicture("BG", won ? "UI/Match/bg_win" : "UI/Match/bg_lose");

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
		var lost = stake?.ShowLoss(Node.GetBelow<MatchBalance>()!) == true && fight == null;
		this.SetShown("Loss", lost);
		desc2Text?.Node.Active = !lost;
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message.OpCode() == OPCODE_GAME.MsgMyPlayerDateChanged)
			ShowLoss();
		if (fight == null || message is not InviteFightMsg ask || ChatManager.OpponentOf(ask) != ChatManager.OpponentOf(fight))
			return;
		// At first, the window only says that the opponent has left. Replace this text when the server sends the reason, a moment after the end
		// of the match.
		if (ask.MessageId == fight.MessageId && opponentLeft)
			outcome = ChatManager.FailureText(ask);
		else if (ask.MessageId != fight.MessageId && ask.InviteFightGameState?.FightPhase == InviteFightPhase.AbnormalExit)
			outcome = ask.Error == InviteFightError.TimeOut && ask.InviterId == DataCenter.Instance.MyId
				? Fill("TXT_Chat_NoAnswer")
				: Fill("TXT_Match_NotComing");
		ShowRematchState();
	}

	string Fill(string id) => TextManager.Instance.Fill(id, opponentName);

	/// <summary>Shows that the player is waiting for the opponent to accept a rematch, or that the opponent wants one.</summary>
	void ShowRematchState()
	{
		var waits = fight != null && ChatManager.Instance.PendingRematch(DataCenter.Instance.MyId) != null;
		var wanted = HasRematchRequest;
		desc2Text?.Value = waits ? $"{Fill(Texts.WaitingForPlayer)} {secondsLeft}" : wanted ? Fill("TXT_Match_WantsAgain") : outcome;
		desc2Text?.Colour = Styles.Colour(wanted ? "gold" : "white");
		if (Node.Get<Button>("RematchButton") is not { } key)
			return;
		key.Interactable = !waits;
		key.Node.GetOrAdd<Pulse>().Enabled = wanted;
	}

	void SetButtons()
	{
		this.SetText("BackText", TextManager.Instance[stake == null ? Texts.Back : Texts.Home]);
		returnButton?.SetClick(Leave);
		this.SetButton("LeaveButton", null, Leave);
		this.SetButton("RematchButton", null, RequestRematch);
		returnButton?.Node.Active = fight == null;
		this.SetShown("LeaveButton", fight != null);
		this.SetShown("RematchButton", fight != null);
	}

	public override void OnBackKey() => Leave();

	void Leave()
	{
		if (fight != null && ChatManager.Instance.PendingRematch(DataCenter.Instance.MyId) is { } mine)
			ChatManager.Answer(mine, InviteFightPhase.InviterGiveUp);
		CloseWindow();
		goBack?.Invoke();
		if (fight != null)
			Win_Chat.Open(Channel);
	}

	void RequestRematch()
	{
		Node.Get<Button>("RematchButton")!.Interactable = false;
		countdown?.Stop();
		countdown = StartRoutine(CountDown());
		ChatManager.RequestRematch(fight!);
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
