/*
 * Shows both players' names, scores and round marks, and stores each finished round. OnOpen looks
 * up the controls on the first call and then fills them in; after that, ReciveMessage updates the
 * part that a message concerns. The scores and results are read back from Game, so this class
 * keeps no copy of the numbers.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// A scoreboard that also records the result of each round. Don't show two scoreboards at once, because both would record the result.
/// </summary>
public sealed class VC_ScoreBoard : ViewComponetBase
{
	const int Slots = 5;

	readonly RoundMarks myScoreBoard = NewMarks(), oppScoreBoard = NewMarks();
	Sprite? homeBg, visitBg;
	Image myBg = null!, oppBg = null!;
	Text myCenterScore = null!, oppCenterScore = null!, myUserName = null!, oppUserName = null!;
	/// <summary>
	/// True once FindParts has run. Until then, the text and image fields are null, so
	/// ReciveMessage ignores messages. It also keeps a second OnOpen from setting up the marks
	/// again.
	/// </summary>
	bool cacheFlag;

	static Game Game => Game.Instance;

	static RoundMarks NewMarks() => new() { Goal = Picture("Symbol_Scorewin"), Miss = Picture("Symbol_Scorelose") };

	static Sprite? Picture(string name) => ResourceManager.Instance.Load<Sprite>("UI/Match/" + name);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		if (!cacheFlag)
			FindParts();
		cacheFlag = true;
		// A player without a loaded profile gets the searching text until a profile message brings
		// the name.
		SetMyName(NameOf(Player.GetMyPlayer()) ?? TextManager.Instance[Texts.SearchingForOpponent]);
		SetOppName(NameOf(Player.GetOppPlayer()) ?? TextManager.Instance[Texts.SearchingForOpponent]);
		ShowScores();
		RefreshResultUI();
		RefeshHomeOrVisit();
	}

	void FindParts()
	{
		myBg = Node.Get<Image>("MyBg")!;
		oppBg = Node.Get<Image>("OppBg")!;
		myUserName = Node.Get<Text>("MyUserName")!;
		oppUserName = Node.Get<Text>("OppUserName")!;
		myCenterScore = Node.Get<Text>("MyCenterScore")!;
		oppCenterScore = Node.Get<Text>("OppCenterScore")!;
		homeBg = Picture("Board_Score_home");
		visitBg = Picture("Board_Score_visit");
		myScoreBoard.SetUp(Node.FindChildRecursive("MyScore")!.FindChildRecursive("Rounds")!, Slots);
		oppScoreBoard.SetUp(Node.FindChildRecursive("OppScore")!.FindChildRecursive("Rounds")!, Slots);
	}

	static string? NameOf(Player? player) => player?.Profile.BasicData?.Nickname;

	public void SetMyName(string name) => myUserName.Value = name;

	public void SetOppName(string name) => oppUserName.Value = name;

	void ShowScores()
	{
		myCenterScore.Value = Game.MyScore.ToString();
		oppCenterScore.Value = Game.OppScore.ToString();
	}

	/// <summary>Shows the results of both players' shots on the scoreboard.</summary>
	public void RefreshResultUI()
	{
		Show(myScoreBoard, Game.GetMyRoundResult());
		Show(oppScoreBoard, Game.GetOppRoundResult());

		static void Show(RoundMarks marks, List<bool> results) => marks.Show(results, ScoreBoard.FirstRoundOfPage(Slots, results.Count, 0));
	}

	public void RefeshHomeOrVisit()
	{
		(myBg.Sprite, myBg.Colour) = (homeBg, EntityGenerator.Instance.KitColour(true));
		(oppBg.Sprite, oppBg.Colour) = (visitBg, EntityGenerator.Instance.KitColour(false));
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (!cacheFlag)
			return;
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgRecievePlayerprofile:
				// Unlike in OnOpen, a missing name keeps the text on display, so a name that was
				// already set isn't replaced by the searching text.
				SetMyName(NameOf(Player.GetMyPlayer()) ?? myUserName.Value);
				SetOppName(NameOf(Player.GetOppPlayer()) ?? oppUserName.Value);
				break;
			case OPCODE_GAME.MsgGetHomeOrVisit:
				RefeshHomeOrVisit();
				break;
			case OPCODE_GAME.OpRoundFinished:
				// Has to come before the two refreshes, because they read the scores and results
				// from Game, not from the message.
				ScoreBoard.SaveRoundResult(((RoundFinishedMsg)message).RoundRet);
				ShowScores();
				RefreshResultUI();
				break;
		}
	}
}
