using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// All that the end of a league's period brings, told once: the place, the league in which the player goes on, and the reward,
/// which the golden key takes out of its letter. May take what comes after it.
/// </summary>
public sealed class Win_WeekLeagueResultView1 : UIWindowBase
{
	const string Cell = "UIPrefab/CommodityItem";

	/// <summary>Seconds that the reward may take.</summary>
	const float AnswerTime = 5;

	Action? next;
	Email? letter;

	static Login League => DataCenter.Instance.Login;

	public static void Open(Action closed) => ViewManager.Instance.OpenWindow(WindowID.Win_WeekLeagueResultView1, [closed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		next = paras.Get<Action>(0);
		// Who is interrupted here hears it on the league's page.
		Archive.SetNeedShowLeagueImage(1);
		ShowLeague(League.currentLeagueLv.CompareTo(League.lastLeagueLv));
		this.SetText("RankValue", League.lastRank.ToString(CultureInfo.InvariantCulture));
		foreach (var reward in League.GetRewardId(League.lastLeagueLv, League.lastRank))
			Assets.Spawn(Cell, Node.Find("Rewards"))?.Get<CommodityItem>()?.SetCartasGiftInfo((int)reward.Id, reward.Count, reward.IdStr);
		letter = EmailManager.Instance.LeagueLetter;
		this.SetButton("EnsureBtn", TextManager.Instance[letter == null ? "TXT_00173" : "TXT_00172"], letter == null ? CloseWindow : Claim);
	}

	/// <param name="change">above 0 for a higher league, below for a lower one</param>
	void ShowLeague(int change)
	{
		this.SetShown("ShineImage", change > 0);
		var result = Node.Get<Text>("ResultText")!;
		result.Value = TextManager.Instance[change > 0 ? "TXT_00306" : change == 0 ? "TXT_00307" : "TXT_00308"];
		if (change <= 0)
			result.Finish = TextFinish.Silver;
		if (LeagueLevel.Of(League.currentLeagueLv) is not { } league)
			return;
		this.SetText("LeagueLevelText", league.Name);
		this.SetText("CoinText", $"+{league.CoinsAnHour}/{(string)TextManager.Instance["TXT_00686"]}");
		GiftHelper.Show(Node, "LeagueImage", league.Icon);
	}

	void Claim()
	{
		Node.Get<Button>("EnsureBtn")!.Interactable = false;
		EmailManager.Instance.GetAttachment(letter!.Id);
		// Without an answer it still waits in the mailbox.
		RegisterTimer(AnswerTime, CloseWindow);
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message is not ClientInnerMsg { Opcode: OPCODE_GAME.MsgEmailAttachment } notice || notice.Get<List<uint>>("EmailId")?.Contains(letter?.Id ?? 0) != true)
			return;
		CloseWindow();
		MailGifts.Show(notice.Get<GetAttachmentMsg>("Attachments")!);
	}

	public override void OnClose()
	{
		base.OnClose();
		// Who has moved still sees his way when he looks at the ladder.
		Archive.SetNeedShowLeagueImage(League.currentLeagueLv == League.lastLeagueLv ? 0 : 2);
		next?.Invoke();
	}
}
