using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Ends a match between two who had invited each other: won or lost, how, and against whom. The way back leads to the chat where
/// they have met, the golden key to another match on the same terms. Also tells who has given up a match what that has cost him.
/// </summary>
public sealed class Win_LoseFriendly : UIWindowBase
{
	Action? goBack;

	/// <summary>What he had when he gave up; null after any other match.</summary>
	Stake? stake;

	sealed record Stake(int CoinsLost, int Points, uint Fans, uint Energy)
	{
		static PlayerData Me => HubCorner.Me;

		public static Stake Now => new(Game.Instance.Session.CoinsGained, DataCenter.Instance.Login.LeaguePoints, Me.Fans, Me.Energy);

		public void ShowLoss(MatchLoss loss) =>
			loss.Show(CoinsLost, DataCenter.Instance.Login.LeaguePoints - Points, (int)Me.Fans - (int)Fans, (int)Me.Energy - (int)Energy);
	}

	/// <summary>What the two had agreed on; null after a practice match, which nobody can have again.</summary>
	InviteFightMsg? fight;

	public Image? winResultImage { get; set; }

	public Image? loseResultImage { get; set; }

	public Text? resultText1 { get; set; }

	public Text? resultText2 { get; set; }

	public Text? desc2Text { get; set; }

	public Text? playerNameText { get; set; }

	public Button? returnButton { get; set; }

	public override bool EnabledBlock => false;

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
		this.SetShown("Loss", stake != null && fight == null);
		ShowLoss();
		this.SetText("Score", unfinished ?? Game.Instance.Score);
		SetKeys(rematch: unfinished == null && fight != null && ChatManager.CanChallenge(Channel));
		if (playerNameText != null)
			playerNameText.Value = DataCenter.Instance.OppPlayerMsg?.BasicData?.Nickname ?? "";

		// Who stays has won, as in any other match.
		var otherLeft = stake == null && unfinished != null;
		var won = otherLeft || stake == null && Game.Instance.WinGame;
		Write(resultText1, "TXT_01091");
		Write(resultText2, "TXT_01100");
		Show(desc2Text, stake == null || fight != null);
		Write(desc2Text, otherLeft ? "TXT_00038" : won ? "TXT_01101" : stake != null || VC_Result.IsDecided ? "TXT_01102" : "TXT_Game_AwayFromFriendly");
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

	void ShowLoss() => stake?.ShowLoss(Node.GetBelow<MatchLoss>()!);

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message.OpCode() == OPCODE_GAME.MsgMyPlayerDateChanged)
			ShowLoss();
	}

	void SetKeys(bool rematch)
	{
		this.SetText("BackText", TextManager.Instance[stake == null ? "TXT_00678" : "TXT_01077"]);
		returnButton?.SetClick(Leave);
		this.SetButton("LeaveButton", null, Leave);
		this.SetButton("RematchButton", null, Again);
		returnButton?.Node.Active = !rematch;
		this.SetShown("LeaveButton", rematch);
		this.SetShown("RematchButton", rematch);
	}

	public override void OnBackKey() => Leave();

	void Leave()
	{
		CloseWindow();
		goBack?.Invoke();
		if (fight != null)
			Win_Chat.Open(Channel);
	}

	void Again()
	{
		Leave();
		ChatManager.Instance.ChallengeAgain(fight!);
	}
}
