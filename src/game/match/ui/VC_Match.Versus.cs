using System.Collections;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// From the found opponent to the fly-over.
public sealed partial class VC_Match
{
	/// <summary>
	/// Seconds that the found opponent stands out of sight. His clothes are read and reach the card one by one meanwhile; all in the
	/// frame in which he walks in, they would hold it up.
	/// </summary>
	const float DressingTime = 0.4f;

	/// <summary>So far to the side that no camera sees him.</summary>
	const float OutOfSight = 100_000;

	/// <summary>Seconds that deciding who is at home takes, and its echo.</summary>
	const float TossTime = 1, AfterToss = 1;

	/// <summary>Seconds that the players pose before the stadium shows.</summary>
	const float PoseTime = 2;

	const float RouletteStep = 0.15f;

	bool isStadiumEnd;

	void ReceiveStartGame()
	{
		backButton?.Node.SetShown(false);
		ShowWait(false);
		Player.PreloadMouths();
		var look = oppPlayer!.UpdateAppearance(portrait: false);
		oppPlayer.SetPosition(0, OutOfSight, 0);
		oppPlayer.GetModel().SetShown(true);
		RegisterTimer(DressingTime, () => IntroduceOpponent(look));
	}

	void IntroduceOpponent(EquipedAppearanceData look)
	{
		changeHeadImage = false;
		Node.FindChildRecursive("SearchLight").SetShown(false);
		SoundsManger.Instance.Play(SoundID.Matched, false, false);
		Board?.RefeshHomeOrVisit();
		ShowSides();
		HeadSculpture.Instance!.CaptureOppPlayerHead(look);
		oppHeadSculpture?.SetHeadSculpture(HeadSculpture.Instance.oppHeadRt);
		StartVsAnimation();
		if (Data.OppPlayerMsg?.BasicData?.Id >= FirstPersonId)
			AskForRanks(Data.OppPlayerMsg.BasicData.Id);
	}

	void StartVsAnimation()
	{
		MessageDispatcher.Instance.DispatchMessage(new RecievePlayerprofile());
		Place(oppPlayer!, Dummys.DummyType.Player2Pos);
		oppPlayer!.SetTransparent(1);
		oppPlayer.GetModel().SetShown(true);
		oppPlayer.SetAnimationClip(AnimationId.WalkIntoMatch);
		var walk = AnimationManager.Instance.GetClipLength(oppPlayer.Animator, AnimationId.WalkIntoMatch);
		RegisterTimer(walk + TossTime, TossCoin);
		RegisterTimer(2, () =>
		{
			ShowOppAttributes();
			vs.SetShown(true);
			vs?.Get<BigWord>()?.Show("VS", true);
		});
		if (Game.IsInviteFight)
			ViewStartCourtine(PlayStadiumId());
		WriteFans("Opp", $"{Data.OppPlayerMsg?.BasicData?.Fans}");

		Player.ApplyBothAttributes();
	}

	// Who plays at home was decided by the server; now the players hear it.
	void TossCoin()
	{
		SoundsManger.Instance.Play(SoundID.Staminadown, false, false);
		var home = Data.IsHome ? Data.MyPlayerMsg : Data.OppPlayerMsg;
		this.Write("HomeOrVisitText", TextManager.Instance.Fill(Texts.PlaysAtHome, home?.BasicData?.Nickname));
		Node.FindChildRecursive("HomeOrVisitText").SetShown(true);
		// He had chosen another one, but his opponent is not that far.
		if ((uint)Data.enterStadiumId != StadiumManager.Instance.SelectedStadiumId)
		{
			this.SetShown("StadiumID", true);
			WriteStadium(Data.enterStadiumId);
		}
		if (Game.Session.HasStake)
			coinAni?.Get<VC_CoinAni>()?.StartCoinAnimation();
		Node.FindChildRecursive("Honour").SetShown(Game.Session.HasNoReward);
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgGetHomeOrVisit));
		ShowSides();
		RegisterTimer(AfterToss, () =>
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

	/// <summary>In an invite fight the stadium is drawn before the players' eyes.</summary>
	IEnumerator PlayStadiumId()
	{
		ShowStadium(true);
		for (isStadiumEnd = false; !isStadiumEnd;)
		{
			WriteStadium(Chance.Visual.Next(1, 9));
			yield return Wait.Seconds(RouletteStep);
		}
		WriteStadium(Data.enterStadiumId);
	}

	void WriteStadium(int id)
	{
		if (StadiumManager.Instance.GetStadiumItem((uint)id) is { } stadium)
			this.Write("StadiumIDText", Words(stadium.Name));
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
		// Reading takes its time, so it is done while the players look at each other; the change itself comes later.
		loading = BackgroundWork.Run(() => Assets.Load<GlbFile>("Scenes/" + name));
	}

	Task? loading;

	IEnumerator SendPlayerIntroFinished()
	{
		yield return Wait.Seconds(PoseTime);
		while (loading is { IsCompleted: false })
			yield return null;
		yield return GameSceneManager.Instance.SwitchArtScene(StadiumScene);
		SoundsManger.Instance.StopBgSound();
		ViewManager.Instance.SwitchView(again ? ViewID.GamePreview : ViewID.CourtPreview);
		ViewManager.Instance.ShowWidget(WidgetID.GW_Emotion);
		Data.Login.SaveGroupBeforeMatch();
	}
}
