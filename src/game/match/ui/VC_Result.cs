using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;
using static ZT4.Client.CameraManager;

namespace ZT4.Client;

/// <summary>
/// Shows the end of a match: a banner, fireworks, how many fans the player has gained or lost and, after a moment, the window with the
/// rewards.
/// </summary>
public sealed partial class VC_Result : ViewComponetBase
{
	/// <summary>A win counts as narrow if the match was decided late, after at least this many shots by the opponent.</summary>
	const int CloseWinShots = 8;

	/// <summary>How many more goals than the opponent the player needs for a clear win.</summary>
	const int ClearWinLead = 3;

	/// <summary>The time between the result banner and the fireworks, in seconds.</summary>
	const float CelebrationDelay = 1.6f;

	/// <summary>The time between the end of a match and the window with the rewards, in seconds.</summary>
	const float WindowDelay = 3.5f;

	/// <summary>The time between the end of the tutorial match and the result window, in seconds.</summary>
	const float TutorialWindowDelay = 0.5f;

	const float BoardFadeTime = 0.25f;

	/// <summary>The volume of the fireworks if the opponent has won, from 0 to 1.</summary>
	const float DefeatVolume = 0.4f;

	/// <summary>The volume of the music behind the result window, from 0 to 1.</summary>
	const float MusicVolume = 0.5f;

	/// <summary>The time between the start of the fireworks and the music, in seconds.</summary>
	const float MusicDelay = 5;

	/// <summary>How many fans the player needs before the game can ask for a rating.</summary>
	const int FansToRate = 800;

	Node? textWin, textLose, congratulation;
	Timer? reactionTimer;

	static Game Game => Game.Instance;

	static DataCenter Data => DataCenter.Instance;

	static string GetText(string id) => TextManager.Instance[id];

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		GoalResultText.Hide();
		if (Archive.GetGuidLevel() == GuidLevel.UsingSkill)
			Archive.SetGuidLevel(GuidLevel.UsingSkillOver);
		if (Game.WinGame && Archive.GetGuidLevel() == GuidLevel.FirsMatch)
			Archive.SetGuidLevel(GuidLevel.ShowCartas);
		if (!DebugViewManagaer.Instance.ShowStadium)
			viewRoot!.GetOrAdd<CanvasGroup>().Alpha = 1;
		Node.Active = true;
		myPlayer!.ResetModel();
		oppPlayer!.ResetModel();
		if (Game.IsBeginner)
			Game.MarkFirstMatchPlayed();

		this.SetShown("Result", true);
		(textWin = Node.FindChildRecursive("Text_Win")).SetShown(false);
		(textLose = Node.FindChildRecursive("Text_Lose")).SetShown(false);
		(congratulation = Node.FindChildRecursive("Congration")).SetShown(false);
		PrepareFans();
		ViewStartCourtine(Congratulations());
		EntityGenerator.Instance.SetDefaultHander(true);
		EntityGenerator.Instance.SetDefaultHander(false);
		PrepareEnergy();
	}

	// Banner and tableau

	IEnumerator Congratulations()
	{
		yield return null;
		if (Game.WinGame)
			ReportShotKinds();
		ball?.ResetTaskParams();
		ShowWinnerAndLoser();
		if (Game.WinGame)
			ShowWinBanner();
		else
			ShowLoseBanner();
		ShowReason();
		yield return Wait.Seconds(CelebrationDelay);
		Celebrate();
	}

	void ReportShotKinds()
	{
		if (ball!.IsOnlyCurveBallInMarth())
			Data.RequestCompleteTask(TaskType.WinOnlyCurveBall, 1);
		if (ball.IsOnlyDropBallInMarth())
			Data.RequestCompleteTask(TaskType.WinOnlyDropBall, 1);
		if (ball.IsOnlyStraightBallInMarth())
			Data.RequestCompleteTask(TaskType.WinOnlyStraightBall, 1);
	}

	void ShowWinBanner()
	{
		this.ReplaceText("Text01", GetText(Texts.VictoryOver));
		this.ReplaceText("Text02", Data.OppPlayerMsg?.BasicData?.Nickname ?? "");
		this.SetShown("WinMessage", true);
		SoundsManger.Instance.Play(SoundID.GameWin, false, false);
		textWin.SetShown(true);
		var isCloseWin = Game.GetOppRoundResult().Count >= CloseWinShots;
		var isClearWin = !isCloseWin && (int)Game.MyScore - (int)Game.OppScore >= ClearWinLead;
		var textId = isCloseWin ? "TXT_Word_CloseWin" : isClearWin ? "TXT_Word_BigWin" : "TXT_Word_Win";
		textWin?.Get<BigWord>()?.Show(GetText(textId), true);
		this.SetShown("color_bar_pos", isClearWin);
	}

	void ShowLoseBanner()
	{
		this.SetShown("WinMessage", false);
		SoundsManger.Instance.Play(SoundID.GameLose, false, false);
		textLose.SetShown(true);
		textLose?.Get<BigWord>()?.Show(GetText("TXT_Word_Lose"), false);
	}

	void Celebrate()
	{
		SoundsManger.Instance.Play(SoundID.Match_Over, volume: Game.WinGame ? 1 : DefeatVolume);
		RegisterTimer(MusicDelay, static () => SoundsManger.Instance.Play(SoundID.Bg_Menu2, true, true, MusicVolume));
		ScoreBoard.Instance?.PayOut(Game.WinGame);
		ViewStartCourtine(Congratulate((Game.WinGame ? myPlayer! : oppPlayer!).Node.Position));
	}

	void ShowWinnerAndLoser()
	{
		congratulation.SetShown(true);
		VC_Match.Place(myPlayer!, Dummys.DummyType.Player3Pos);
		VC_Match.Place(oppPlayer!, Dummys.DummyType.Player4Pos);
		CameraManager.Instance!.SwitchCamera(CameraType.MatchCamera);
		this.SetShown("MyPlayerBg", false);
		this.SetShown("OppPlayerBg", false);

		var (winner, loser) = Game.WinGame ? (myPlayer!, oppPlayer!) : (oppPlayer!, myPlayer!);
		PlayReaction(winner, AnimationId.PlayerGameWin01, AnimationId.PlayerGameWinLoop);
		PlayReaction(loser, AnimationId.PlayerGameLose01, AnimationId.PlayerGameLoseLoop);
	}

	void PlayReaction(Player player, AnimationId firstClip, AnimationId loopClip)
	{
		player.SetAnimationClip(firstClip);
		var timer = RegisterTimer(AnimationManager.Instance.GetClipLength(player.Animator, firstClip),
			() => player.SetAnimationClip(loopClip));
		if (player == myPlayer)
			reactionTimer = timer;
	}

	/// <summary>
	/// Ends the defeat animation of the local player's model before the game celebrates that the player has reached a new level.
	/// </summary>
	public void StandUp()
	{
		if (Game.WinGame)
			return;
		reactionTimer?.Cancel();
		myPlayer?.CrossFaceClip(MenuPlayer.IdleClip, 0.2f);
	}

	static IEnumerator Congratulate(System.Numerics.Vector3 winnerPosition)
	{
		for (var burst = 0; burst < 8 && !Game.Session.AreRewardsClosed; burst++)
		{
			var offset = new System.Numerics.Vector3(RandomBetween(-1.8f, 1.8f), RandomBetween(1.5f, 1.8f), RandomBetween(1, 1.5f));
			Effects.Instance.Play(EffectID.Fireworks, winnerPosition + offset, 1, System.Numerics.Quaternion.Identity, false);
			yield return Wait.Seconds(0.5f);
		}

		static float RandomBetween(float from, float to) => from + Chance.Visual.NextSingle() * (to - from);
	}

	// Messages

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message.OpCode())
		{
			case OPCODE_GAME.OpYouWin when message is YouWinMsg win:
				HandleYouWin(win);
				break;
			case OPCODE_GAME.OpYouLost when message is YouLoseMsg loss:
				HandleLose(loss);
				break;
			case OPCODE_GAME.MsgMyPlayerDateChanged when message is ClientInnerMsg changed:
				if (changed.Get<List<PLAYER_DATA>>("propties")?.Contains(PLAYER_DATA.PpEnergy) == true)
					ShowNewEnergy();
				break;
			case OPCODE_GAME.MsgEnterMatch:
				// The player has pressed "Play again". If the last opponent was a human player, invite them to a rematch.
				PlayHealthPointAni();
				RegisterTimer(1, static () =>
				{
					var opponent = Data.OppPlayerMsg?.BasicData;
					VC_Match.Enter(opponent is { IsRobot: false } ? VC_Match.InvitationTo(opponent.Nickname) : null);
				});
				break;
		}
	}

	void HandleYouWin(YouWinMsg win)
	{
		AdsManager.Instance.OnMatchEnd();
		AdsManager.Instance.ShowInterstitialAfterMatch("Game_win");
		LeaveStadiumGuide("AfterSelectStudiumBeginWin");
		ProfilerManager.Instance.RequestMyPlayerData([PLAYER_DATA.PpCoin]);
		Data.SetBallCount((int)win.GdCount);
		var gain = UpdateFans(win.WinerFans, win.LoserFans, hasOpponentWon: false);
		SoundsManger.Instance.Play(SoundID.Staminaup, false, false);
		if (!Game.IsInviteFight)
			RegisterTimer(1, () => AnimateText(gain));

		if (Tutorial.Running)
			OpenWindowAfter(TutorialWindowDelay, gain, Game.Session.CoinsGained, win.WinnerLeaguePoints, win.WinnerDiamond);
		else if (Game.IsInviteFight)
			OpenWindowAfter(WindowDelay, 0, 0, 0, 0);
		else
		{
			ReportMatchEnd(win.WinnerLeaguePoints, win.WinerFans);
			OpenWindowAfter(WindowDelay, gain, Game.Session.CoinsGained, win.WinnerLeaguePoints, win.WinnerDiamond, win.RandomAdsType);
		}
		if (win.WinerFans > FansToRate && !GradingSystemManager.Instance.IsOpened)
			GradingSystemManager.Instance.AllowRequest();
	}

	void HandleLose(YouLoseMsg loss)
	{
		AdsManager.Instance.OnMatchEnd();
		LeaveStadiumGuide("AfterSelectStudiumBeginLose");
		AdsManager.Instance.ShowInterstitialAfterMatch("Game_lose");
		ProfilerManager.Instance.RequestMyPlayerData([PLAYER_DATA.PpCoin]);
		var fansChange = UpdateFans(loss.LoserFans, loss.WinerFans, hasOpponentWon: true);
		ReportMatchEnd(loss.LoserLeaguePoints, loss.LoserFans);
		OpenWindowAfter(WindowDelay, fansChange, Game.Session.CoinsGained, loss.LoserLeaguePoints);
	}

	// Clear the results of the rounds only after the window has opened, because it shows the score.
	void OpenWindowAfter(float seconds, int fans, int coins, int points, int? diamonds = null, int? randomAdsType = null) =>
		RegisterTimer(seconds, () =>
		{
			textWin.SetShown(false);
			this.SetShown("WinMessage", false);
			textLose.SetShown(false);
			this.SetShown("color_bar_pos", false);
			Win_Lose.Open(fans, coins, points, diamonds, randomAdsType);
			Game.ClearRoundResult();
			FadeBoard(0);
		});

	/// <summary>Fades the scoreboard out when the result window opens, and in again afterwards.</summary>
	static void FadeBoard(float alpha)
	{
		foreach (var name in (ReadOnlySpan<string>)["MyScore", "Middle", "OppScore", "Stakes"])
			if (ScoreBoard.Instance?.Node.FindChildRecursive(name) is { } part)
			{
				Tween.KillAll(part);
				Tween.Fade(part.GetOrAdd<CanvasGroup>(), alpha, BoardFadeTime);
			}
	}

	static void LeaveStadiumGuide(string eventName)
	{
		if (Archive.GetGuidLevel() != GuidLevel.AfterSelectStudium)
			return;
		EventLog.LogEvent(eventName);
		Archive.SetGuidLevel(GuidLevel.None);
	}

	static void ReportMatchEnd(int points, uint fans)
	{
		_ = long.TryParse(SavedSettings.GetText("GamePlayDuration"), out var startTime);
		var stadiums = StadiumManager.Instance;
		Events.MatchEnded((int)stadiums.SelectedStadiumId, stadiums.GetSelectedStadiumName(), Game.WinGame, (int)Game.MyScore,
			(int)(TimeHelper.Now - startTime), points, (int)fans);
		EventLog.LogEvent("PVP_end", "game_id", SavedSettings.GetInt("GamePlayCount") - 1);
	}

	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		if (!Constants.DebugMode)
			return;
		if (Keys.WasPressed("N"))
			myPlayer!.SetAnimationClip(AnimationId.PlayerGameWinLoop);
		if (Keys.WasPressed("M"))
			myPlayer!.SetAnimationClip(AnimationId.PlayerGameWin01);
	}

	public override void OnClose()
	{
		base.OnClose();
		Game.HideWind();
		HideFansFlow();
		FadeBoard(1);
		ViewManager.Instance.DestroyWidget(WidgetID.GW_Emotion);
		oppPlayer!.Profile.BasicData = null;
		VC_Match.Place(myPlayer!, Dummys.DummyType.ChallengePlayer);
		if (myPlayer!.GetModel() is { } model)
			model.LocalRotation = System.Numerics.Quaternion.Identity;
	}

	protected override void OnDisabled() => PlayerLevelManager.Instance.Upgrade = false;
}
