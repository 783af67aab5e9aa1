using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The scoreboard of a match: names, flags, portraits, score, and the result of each shot. Also stores the results of the rounds and lets
/// the players raise the stake.
/// </summary>
public sealed class ScoreBoard : WidgetBase
{
	const float NameWidth = 350;

	readonly RoundMarks myScoreBoard = CreateRoundMarks(), oppScoreBoard = CreateRoundMarks();
	Sprite? homeBg, visitBg;
	Text? myUserName, oppUserName, searchingText, myCenterScore, oppCenterScore;
	Image? myNationImage, oppNationImage, myBg, oppBg;
	VC_HeadSculpture? myHeadSculpture, oppHeadSculpture;
	Node? stakes, raiseOfferButton, raiseBtn;
	Node myRounds = null!, oppRounds = null!, myFans = null!, oppFans = null!;
	bool canRaise, cacheFlag;

	public static ScoreBoard? Instance { get => instance.Live(); private set => instance = value; }

	static ScoreBoard? instance;

	/// <summary>How many coins a raise costs each player.</summary>
	public uint RaiseStake { get; private set; }

	static Game Game => Game.Instance;

	static GamingManager Gaming => GamingManager.Instance;

	protected override void OnCreated() => Instance = this;

	/// <summary>How many rounds the scoreboard shows for each player, or 0 to hide the results of the rounds.</summary>
	internal static int RoundCount => Tutorial.IsPracticeMatch ? SinglePlayerSever.BeginnerRounds
		: DataCenter.Instance.GetCurrentStadiumInfo() is not { } stadium ? 0
		: (int)(Game.IsInviteFight ? Game.inviteFightRound : stadium.RoundCount);

	/// <summary>Whether the match is in sudden death and the next shot can decide it.</summary>
	internal static bool IsDecisiveShot
	{
		get
		{
			var shotCount = Game.GetMyRoundResult().Count + Game.GetOppRoundResult().Count;
			return RoundCount is > 0 and var rounds && shotCount >= 2 * rounds && shotCount % 2 == 1;
		}
	}

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		FindParts();
		if (!cacheFlag)
		{
			canRaise = true;
			var portraits = Node.AllBelow<VC_HeadSculpture>().ToArray();
			myHeadSculpture = portraits.FirstOrDefault(p => p.headSculptureType == HeadSculptureTye.MySculpture);
			oppHeadSculpture = portraits.FirstOrDefault(p => p.headSculptureType == HeadSculptureTye.OppSculpture);
			SetUpRaiseOfferButton();
		}
		FillPot();
		SetUpRaiseButton();
		if (oppNationImage != null)
			oppNationImage.Node.Active = false;

		SetUpRounds();
		ShowNamesOnOpen();
		ShowScores();
		RefeshHomeOrVisit();
		ShowHomeBadge(false);
		cacheFlag = true;
	}

	void FindParts()
	{
		myUserName = Node.Get<Text>("MyUserName");
		oppUserName = Node.Get<Text>("OppUserName");
		searchingText = Node.Get<Text>("FindOppUserName");
		myNationImage = Node.Get<Image>("MyNationImage");
		oppNationImage = Node.Get<Image>("OppNationImage");
		myBg = Node.Get<Image>("MyBg");
		oppBg = Node.Get<Image>("OppBg");
		myCenterScore = Node.Get<Text>("MyCenterScore");
		oppCenterScore = Node.Get<Text>("OppCenterScore");
		Node my = Node.FindChildRecursive("MyScore")!, opp = Node.FindChildRecursive("OppScore")!;
		(myRounds, myFans) = (my.Child("RoundsBg")!, my.Child("myFans")!);
		(oppRounds, oppFans) = (opp.Child("RoundsBg")!, opp.Child("oppFans")!);
		stakes = Node.FindChildRecursive("Stakes");
		raiseOfferButton = Node.FindChildRecursive("FlashButton");
		raiseBtn = Node.FindChildRecursive("RaiseBtn");

		homeBg = LoadSprite("UI/Match/Board_Score_home");
		visitBg = LoadSprite("UI/Match/Board_Score_visit");
	}

	static Sprite? LoadSprite(string path) => ResourceManager.Instance.Load<Sprite>(path);

	static RoundMarks CreateRoundMarks() => new()
	{
		Goal = LoadSprite("UI/Match/Symbol_Scorewin"),
		Miss = LoadSprite("UI/Match/Symbol_Scorelose"),
		NotPlayed = LoadSprite("UI/Match/Symbol_Scoreblack"),
	};

	// Names and score

	void ShowNamesOnOpen()
	{
		if (Player.GetMyPlayer()?.Profile.BasicData is { } mine)
			ShowMyPlayer(mine);
		else
			SetMyName(TextManager.Instance[Texts.SearchingForOpponent]);

		if (Player.GetOppPlayer()?.Profile.BasicData is { } opp)
			ShowOpponent(opp);
		else
			ShowSearch();
	}

	/// <summary>Shows that the game is searching for an opponent.</summary>
	internal void ShowSearch()
	{
		SetOppName("");
		if (searchingText != null)
			searchingText.Value = TextManager.Instance[Texts.SearchingForOpponent];
		if (oppNationImage != null)
			oppNationImage.Node.Active = false;
	}

	void ShowMyPlayer(PlayerData data)
	{
		SetMyName(data.Nickname);
		SetNation(myNationImage, data.Nation);
	}

	void ShowOpponent(PlayerData data)
	{
		SetOppName(data.Nickname);
		SetNation(oppNationImage, data.Nation);
	}

	public void SetMyName(string name)
	{
		if (myUserName != null)
			UITools.AdaptText(myUserName, name, NameWidth);
	}

	public void SetOppName(string name)
	{
		if (oppUserName != null)
			UITools.AdaptText(oppUserName, name, NameWidth);
		if (searchingText != null)
			searchingText.Value = "";
	}

	public void SetNation(Image? image, string countryShortName)
	{
		if (image == null)
			return;
		if (image == oppNationImage)
			image.Node.Active = true;
		CountryInfo.SetNationImage(image, countryShortName);
	}

	void ShowScores()
	{
		if (myCenterScore != null)
			myCenterScore.Value = Game.MyScore.ToString();
		if (oppCenterScore != null)
			oppCenterScore.Value = Game.OppScore.ToString();
	}

	// Round marks

	void SetUpRounds()
	{
		myRounds.Active = oppRounds.Active = RoundCount > 0;
		myScoreBoard.SetUp(myRounds, RoundCount);
		oppScoreBoard.SetUp(oppRounds, RoundCount);
		RefreshResultUI();
	}

	public void RefreshResultUI()
	{
		List<bool> mine = Game.GetMyRoundResult(), opp = Game.GetOppRoundResult();
		var firstRound = FirstRoundOfPage(RoundCount, mine.Count, opp.Count);
		myScoreBoard.Show(mine, firstRound);
		oppScoreBoard.Show(opp, firstRound);
	}

	/// <summary>Returns the first round on the visible page of the scoreboard.</summary>
	public static int FirstRoundOfPage(int roundCount, int myKicks, int oppKicks) =>
		roundCount < 1 ? 1 : (Math.Max(1, Math.Max(myKicks, oppKicks)) - 1) / roundCount * roundCount + 1;

	public void RefeshHomeOrVisit() => ApplyKitColours(myBg, oppBg);

	/// <summary>Shows a house next to the name of the home player.</summary>
	/// <param name="isKnown">Whether it has already been decided who plays at home. If not, the house is hidden</param>
	void ShowHomeBadge(bool isKnown)
	{
		this.SetShown("MyHome", isKnown && DataCenter.Instance.IsHome);
		this.SetShown("OppHome", isKnown && !DataCenter.Instance.IsHome);
	}

	/// <summary>Colours two bars like the players' jerseys.</summary>
	public void ApplyKitColours(Image? mine, Image? opponents)
	{
		if (mine != null)
			(mine.Sprite, mine.Colour) = (homeBg, EntityGenerator.Instance.KitColour(true));
		if (opponents != null)
			(opponents.Sprite, opponents.Colour) = (visitBg, EntityGenerator.Instance.KitColour(false));
	}

	// Messages

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (!cacheFlag)
			return;
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgRecievePlayerprofile:
				if (Player.GetMyPlayer()?.Profile.BasicData is { } mine)
					ShowMyPlayer(mine);
				if (Player.GetOppPlayer()?.Profile.BasicData is { } opp)
					ShowOpponent(opp);
				break;
			case OPCODE_GAME.MsgViewSwitched:
				AdaptToView(ViewManager.Instance.CurrentViewID);
				break;
			case OPCODE_GAME.MsgGetHomeOrVisit:
				RefeshHomeOrVisit();
				ShowHomeBadge(true);
				break;
			case OPCODE_GAME.OpStartGame:
				canRaise = true;
				FillPot();
				ResetRaise();
				break;
			case OPCODE_GAME.OpYouWin or OPCODE_GAME.OpYouLost:
				ResetRaise();
				break;
			case OPCODE_GAME.OpRoundFinished:
				SaveRoundResult(((RoundFinishedMsg)message).RoundRet);
				ShowScores();
				RefreshResultUI();
				break;
			case OPCODE_GAME.OpRaiseMsg:
				hasAccepted = false;
				raiseOfferButton.SetShown(true);
				AllowRaise(false);
				break;
			case OPCODE_GAME.OpRaiseResultMsg:
				HandleRaiseResult((RaiseResultMsg)message);
				break;
		}
	}

	void AdaptToView(string view)
	{
		switch (view)
		{
			case ViewID.GameView or ViewID.GameView2 or ViewID.GameView3 or ViewID.GameView6 or ViewID.GameView7:
				(myCenterScore?.Node).SetShown(true);
				(oppCenterScore?.Node).SetShown(true);
				ShowRounds(true);
				break;
			case ViewID.RoundPreviewView or ViewID.RoundResultView:
				ShowRounds(true);
				ResetPortraits();
				break;
			case ViewID.MatchView or ViewID.ResultView:
				ShowRounds(false);
				ResetPortraits();
				break;
		}
	}

	/// <summary>
	/// Whether the player has paid an entry fee for this match. Stored here, because MatchSession.HasStake is false after a win.
	/// </summary>
	bool hasPot;

	void ShowRounds(bool showRounds)
	{
		// The match can take place in a different stadium from the one that the player selected. Create the icons for the rounds again, because
		// each stadium has its own number of rounds.
		if (showRounds)
		{
			SetUpRounds();
			hasPot = Game.Session.HasStake;
		}
		else
			myRounds.Active = oppRounds.Active = false;
		myFans.Active = oppFans.Active = !showRounds;
		// Hide the stake in matches against robots, where it can't be raised, and in matches between friends, which have no stake.
		stakes.SetShown(showRounds && hasPot && DataCenter.Instance.OppPlayerMsg?.BasicData is { IsRobot: false });
	}

	void ResetPortraits()
	{
		foreach (var portrait in new[] { myHeadSculpture, oppHeadSculpture })
		{
			portrait?.IsMask(false);
			portrait?.SetMaskProgress(1);
			portrait?.SetMaskText("");
		}
	}

	internal static void SaveRoundResult(RoundResult result)
	{
		Game.SetScore(result.MyScore, result.OppScore);
		if (EntityManager.Instance.GetEntity(Etype.MyPlayer) is Player { IsShooting: true })
			Game.SetMyCurRoundGoal(result.IsGoal);
		else
			Game.SetOppCurRoundGoal(result.IsGoal);
	}

	// Raising the stake

	void SetUpRaiseOfferButton()
	{
		if (raiseOfferButton?.Get<Button>() is not { } button)
			return;
		button.SetClick(AskToAcceptRaise);
		raiseOfferButton.Active = false;
	}

	// Each match starts with a new pot that contains both entry fees.
	void FillPot()
	{
		RaiseStake = (uint)DataCenter.Instance.enterFee;
		Gaming.BeginPot(DataCenter.Instance.enterFee);
		this.ReplaceText("RaiseStakeText", $"+{RaiseStake}");
		this.ReplaceText("FlashText", $"+{RaiseStake}?");
		this.ReplaceText("CurrentStakeText", Gaming.coinCount.ToString());
	}

	void SetUpRaiseButton()
	{
		if (raiseBtn?.Get<Button>() is not { } button)
			return;
		raiseBtn.Active = Gaming.showRaiseBtn;
		button.SetClick(RequestRaise);
	}

	void ResetRaise()
	{
		raiseOfferButton.SetShown(false);
		this.SetShown("RaiseQuestion", false);
		raiseBtn.SetShown(true);
	}

	void AllowRaise(bool allow)
	{
		Gaming.AllowRaise(allow);
		raiseBtn.SetShown(allow);
	}

	void RequestRaise()
	{
		hasAccepted = false;
		if (canRaise)
			Game.SendExternalMsg(new RaiseMoneyMsg { PlayerFrom = DataCenter.Instance.MyId, Money = RaiseStake });
		AllowRaise(false);
	}

	/// <summary>
	/// Asks the player whether to accept the opponent's raise of the stake. The question appears on the scoreboard, because a window would
	/// cover the goal.
	/// </summary>
	void AskToAcceptRaise()
	{
		this.ReplaceText("RaiseQuestionText", TextManager.Instance.Fill(Texts.RaisedStakeQuestion, RaiseStake));
		this.SetShown("RaiseQuestion", true);
		this.SetButton("confirmBtn", null, () => AnswerRaise(true));
		this.SetButton("cancelBtn", null, () => AnswerRaise(false));
		raiseOfferButton.SetShown(false);
	}

	/// <summary>
	/// Whether the local player has accepted a raise that the server hasn't confirmed yet. The displayed pot already includes it.
	/// </summary>
	bool hasAccepted;

	void AnswerRaise(bool accepted)
	{
		hasAccepted = accepted;
		this.SetShown("RaiseQuestion", false);
		Game.SendExternalMsg(new RaiseResultMsg { Succeeded = accepted, Money = accepted ? RaiseStake : 0 });
		if (accepted)
			AddRaiseToPot();
		else
			canRaise = false;
		AllowRaise(accepted);
	}

	// Handles the server's response to a raise of the stake. After a reconnect, the server repeats its response for each accepted raise,
	// because the scoreboard was reset.
	void HandleRaiseResult(RaiseResultMsg answer)
	{
		var accepted = answer.Succeeded;
		// If the opponent hasn't responded to a raise of the stake when the next shot starts, the server withdraws the raise. Its message then
		// contains the amount of the next possible raise, or 0 if the players can't raise the stake again.
		canRaise = accepted || answer.Money > 0;
		raiseOfferButton.SetShown(false);
		this.SetShown("RaiseQuestion", false);
		if (accepted)
			AddRaiseToPot();
		else if (hasAccepted)
			AddRaiseToPot(-1);
		hasAccepted = false;
		AllowRaise(canRaise);
	}

	/// <summary>Shows how the coins fly from the pot to the winner after the match.</summary>
	public void PayOut(bool toMe)
	{
		if (!hasPot || Node.Get<Text>("CurrentStakeText") is not { } potText
			|| Node.FindChildRecursive(toMe ? "MyPortrait" : "OppPortrait") is not { } winnerPortrait)
			return;
		stakes.SetShown(true);
		raiseBtn.SetShown(false);
		Assets.Spawn("UIPrefab/ViewComponet/CoinAni", Node)?.Get<VC_CoinAni>()?.PayOut(potText, winnerPortrait);
	}

	void AddRaiseToPot(int raises = 1)
	{
		Gaming.Raise(raises * (int)RaiseStake);
		this.ReplaceText("CurrentStakeText", Gaming.coinCount.ToString());
	}
}
