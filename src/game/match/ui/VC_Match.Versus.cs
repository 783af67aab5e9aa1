using System.Collections;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Introduces the opponent after the search and loads the stadium.
public sealed partial class VC_Match
{
	/// <summary>How long the opponent stays hidden after the matchmaking search, in seconds, so that their clothes can load.</summary>
	const float DressingTime = 0.4f;

	/// <summary>How far the opponent's model is moved to the side, in centimetres, so that no camera shows it.</summary>
	const float OutOfSight = 100_000;

	/// <summary>How long the coin toss takes, in seconds. Its winner plays at home.</summary>
	const float TossTime = 1;

	/// <summary>The time between the result of the coin toss and the players' poses, in seconds.</summary>
	const float PauseAfterToss = 1;

	/// <summary>How long the players pose before the stadium appears, in seconds.</summary>
	const float PoseTime = 2;

	const float RouletteInterval = 0.15f;

	bool isStadiumEnd;

	void ReceiveStartGame()
	{
		backButton?.Node.SetShown(false);
		ShowWait(false);
		Player.PreloadMouths();
		var appearance = oppPlayer!.UpdateAppearance(capturePortrait: false);
		oppPlayer.SetPosition(0, OutOfSight, 0);
		oppPlayer.GetModel().SetShown(true);
		RegisterTimer(DressingTime, () => IntroduceOpponent(appearance));
	}

	void IntroduceOpponent(EquipedAppearanceData appearance)
	{
		changeHeadImage = false;
		Node.FindChildRecursive("SearchLight").SetShown(false);
		SoundsManger.Instance.Play(SoundID.Matched, false, false);
		Board?.RefeshHomeOrVisit();
		ColourHeaders();
		HeadSculpture.Instance!.CaptureOppPlayerHead(appearance);
		oppHeadSculpture?.SetHeadSculpture(HeadSculpture.Instance.oppHeadRt);
		StartVsAnimation();
		if (Data.OppPlayerMsg?.BasicData?.Id >= FirstHumanId)
			RequestRanks(Data.OppPlayerMsg.BasicData.Id);
	}

	void StartVsAnimation()
	{
		MessageDispatcher.Instance.DispatchMessage(new RecievePlayerprofile());
		Place(oppPlayer!, Dummys.DummyType.Player2Pos);
		oppPlayer!.SetTransparent(1);
		oppPlayer.GetModel().SetShown(true);
		oppPlayer.SetAnimationClip(AnimationId.WalkIntoMatch);
		var walkTime = AnimationManager.Instance.GetClipLength(oppPlayer.Animator, AnimationId.WalkIntoMatch);
		RegisterTimer(walkTime + TossTime, TossCoin);
		RegisterTimer(2, () =>
		{
			ShowOppAttributes();
			vs.SetShown(true);
			vs?.Get<BigWord>()?.Show("VS", true);
		});
		if (Game.IsInviteFight)
			ViewStartCourtine(PlayStadiumRoulette());
		WriteFans("Opp", $"{Data.OppPlayerMsg?.BasicData?.Fans}");

		Player.ApplyAttributesOfBothPlayers();
	}

	// The server has already decided who plays at home, so the coin toss only reveals it.
	void TossCoin()
	{
		SoundsManger.Instance.Play(SoundID.Staminadown, false, false);
		var homePlayer = Data.IsHome ? Data.MyPlayerMsg : Data.OppPlayerMsg;
		this.ReplaceText("HomeOrVisitText", TextManager.Instance.Fill(Texts.PlaysAtHome, homePlayer?.BasicData?.Nickname));
		Node.FindChildRecursive("HomeOrVisitText").SetShown(true);
		// The match can take place in a different stadium from the selected one, for example if the opponent has selected an earlier one.
		// In this case, show its name.
		if ((uint)Data.enterStadiumId != StadiumManager.Instance.SelectedStadiumId)
		{
			this.SetShown("StadiumID", true);
			WriteStadiumName(Data.enterStadiumId);
		}
		if (Game.Session.HasStake)
			coinAni?.Get<VC_CoinAni>()?.StartCoinAnimation();
		Node.FindChildRecursive("Honour").SetShown(Game.Session.HasNoReward);
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgGetHomeOrVisit));
		ColourHeaders();
		RegisterTimer(PauseAfterToss, () =>
		{
			ShowUp(myPlayer!, Data.male);
			ShowUp(oppPlayer!, Data.OppIsMale);
			isStadiumEnd = true;
			ViewStartCourtine(SendPlayerIntroFinished());
		});
	}

	static void ShowUp(Player player, bool male)
	{
		var pose = Chance.Visual.Next(2) == 1 ? Chance.Visual.Next(5, 8) : Chance.Visual.Next(1, 3) + (male ? 0 : 2);
		player.SetAnimationClip(Enum.Parse<AnimationId>($"ShowUP{pose}"));
	}

	// The stadium's name

	void ShowStadium(bool show)
	{
		Node.FindChildRecursive("StadiumID").SetShown(show);
		Node.FindChildRecursive("HomeOrVisitText").SetShown(false);
	}

	/// <summary>Shows random stadium names before the real one. Only in matches by invitation.</summary>
	IEnumerator PlayStadiumRoulette()
	{
		ShowStadium(true);
		for (isStadiumEnd = false; !isStadiumEnd;)
		{
			WriteStadiumName(Chance.Visual.Next(1, 9));
			yield return Wait.Seconds(RouletteInterval);
		}
		WriteStadiumName(Data.enterStadiumId);
	}

	void WriteStadiumName(int id)
	{
		if (StadiumManager.Instance.GetStadiumItem((uint)id) is { } stadium)
			this.ReplaceText("StadiumIDText", GetText(stadium.Name));
	}

	// The stadium itself

	static string StadiumScene => GameSceneManager.Instance.StadiumNum2SceneString(Data.enterStadiumId);

	IEnumerator LoadScene()
	{
		var name = StadiumScene;
		if (name == Constants.ArtSceneName)
			yield break;
		if (Game.CurrSelectGameType == GAME_TYPE.GAME_PVE)
		{
			Game.CurrSelectGameType = GAME_TYPE.GAME_QUICK_START;
			yield return GameSceneManager.Instance.SwitchArtScene(name);
			yield break;
		}
		// Start to load the stadium in the background as soon as the match view opens. It appears after the players have been introduced.
		stadiumLoading = BackgroundWork.Run(() => Assets.Load<GlbFile>("Scenes/" + name));
	}

	Task? stadiumLoading;

	IEnumerator SendPlayerIntroFinished()
	{
		yield return Wait.Seconds(PoseTime);
		while (stadiumLoading is { IsCompleted: false })
			yield return null;
		yield return GameSceneManager.Instance.SwitchArtScene(StadiumScene);
		SoundsManger.Instance.StopBgSound();
		ViewManager.Instance.SwitchView(isRematch ? ViewID.GamePreview : ViewID.CourtPreview);
		ViewManager.Instance.ShowWidget(WidgetID.GW_Emotion);
		Data.Login.SaveGroupBeforeMatch();
	}
}
