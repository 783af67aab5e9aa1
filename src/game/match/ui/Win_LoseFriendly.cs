using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Ends a match between two who had invited each other: won or lost, how, and against whom. The way back leads to the chat where
/// they have met. Once both have pressed the golden key, another match begins on the same terms. Also tells who has given up a match
/// what that has cost him.
/// </summary>
public sealed class Win_LoseFriendly : UIWindowBase
{
	Action? goBack;

	/// <summary>What he had when he gave up; null after any other match.</summary>
	Stake? stake;

	sealed record Stake(int CoinsLost, int Points, uint Fans, uint Energy)
	{
		uint leastEnergy = Energy;

		static PlayerData Me => HubPart.Me;

		public static Stake Now => new(Game.Instance.Session.CoinsGained, DataCenter.Instance.Login.LeaguePoints, Me.Fans, Me.Energy);

		/// <summary>Energy that comes back while he reads was lost all the same.</summary>
		/// <returns>whether he has lost anything</returns>
		public bool ShowLoss(MatchLoss loss)
		{
			leastEnergy = Math.Min(leastEnergy, Me.Energy);
			return loss.Show(CoinsLost, DataCenter.Instance.Login.LeaguePoints - Points, (int)Me.Fans - (int)Fans, (int)leastEnergy - (int)Energy);
		}
	}

	/// <summary>What the two had agreed on; null after a practice match, which nobody can have again.</summary>
	InviteFightMsg? fight;

	/// <summary>The opponent's name, and how it ended.</summary>
	string opponentName = "", outcome = "";
	bool opponentLeft;

	/// <summary>For how many seconds he still waits for the other one's answer.</summary>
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

	/// <summary>The other one wants a rematch, and the window says so.</summary>
	public bool HasRematchRequest => fight != null && ChatManager.Instance.PendingRematch(ChatManager.OpponentOf(fight)) != null;

	ChatType Channel => fight?.IsClubFight == true ? ChatType.Club : ChatType.World;

	public static void Open(Action goHome) => ViewManager.Instance.OpenWindow(WindowID.Win_LoseFriendly, [goHome]);

	/// <summary>The other one has left before the end, and the player is at the hub already.</summary>
	/// <param name="score">how it stood</param>
	public static void OpenUnfinished(string score) => ViewManager.Instance.OpenWindow(WindowID.Win_LoseFriendly, [null, score]);

	/// <summary>The player has given up, and is at the hub already. The server is about to say what he loses.</summary>
	public static void OpenGivenUp(string score) => ViewManager.Instance.OpenWindow(WindowID.Win_LoseFriendly, [null, score, Stake.Now]);

	public override void OnOpen(object?[] paras)
	{
		goBack = paras.FirstOrDefault() as Action;
		fight = Game.Instance.IsInviteFight ? ChatManager.Instance.LastFight : null;
		var unfinished = paras.ElementAtOrDefault(1) as string;
		stake = paras.ElementAtOrDefault(2) as Stake;
		ShowLoss();
		this.SetText("Score", unfinished ?? Game.Instance.Score);
		SetButtons();
		opponentName = DataCenter.Instance.OppPlayerMsg?.BasicData?.Nickname ?? "";
		if (playerNameText != null)
			playerNameText.Value = opponentName;

		// Who stays has won, as in any other match.
		opponentLeft = stake == null && unfinished != null;
		var won = opponentLeft || stake == null && Game.Instance.WinGame;
		Write(resultText1, Texts.VictoryOver);
		Write(resultText2, Texts.DefeatAgainst);
		outcome = TextManager.Instance[opponentLeft ? Texts.OtherPlayerLeft : won ? Texts.FriendlyWon : stake != null ? "TXT_Game_GivenUp" : VC_Result.IsDecided ? Texts.FriendlyLost : "TXT_Game_AwayFromFriendly"];
		ShowRematchState();
		Show(resultText1, won);
		Show(winResultImage, won);
		Show(resultText2, !won);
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

	/// <summary>Between people nothing may have been at stake.</summary>
	void ShowLoss()
	{
		var lost = stake?.ShowLoss(Node.GetBelow<MatchLoss>()!) == true && fight == null;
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
		// The word on why the other one has left comes a moment after him.
		if (ask.MessageId == fight.MessageId && opponentLeft)
			outcome = ChatManager.FailureText(ask);
		else if (ask.MessageId != fight.MessageId && ask.InviteFightGameState?.FightPhase == InviteFightPhase.AbnormalExit)
			outcome = ask.Error == InviteFightError.TimeOut && ask.InviterId == DataCenter.Instance.MyId ? Fill("TXT_Chat_NoAnswer") : Fill("TXT_Match_NotComing");
		ShowRematchState();
	}

	string Fill(string id) => TextManager.Instance.Fill(id, opponentName);

	/// <summary>Who has asked for a rematch waits; who has not yet reads that the other one has.</summary>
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
