/*
 * Works out which tutorial step the player has reached and shows it as a text followed by a finger
 * on a button. CheckGuidLevel starts steps from the stored level, InitGuides starts those that
 * depend on other flags, and HearGuides reacts to messages. Many steps wait a few frames or for
 * windows to close, so they run as coroutines. The shared flag isGuiding keeps the task, club and
 * chest guides from starting over one another. Skipping a step goes through HandleSkipGuide, which
 * moves the level on and checks again.
 */
using System.Collections;
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Leads new players through the hub, one thing at a time. How far they are is kept with their account.
partial class VC_MainMenu
{
	static bool SkipsLesson => GameConfigurations.Instance.GetMyConfig<bool>("SkipBeginerTutorial");

	/// <summary>
	/// Turns off the steps in CheckGuidLevel that follow the lesson, and the guide to the club. The
	/// task guide and the hint after the daily reward depend on SkipsLesson instead.
	/// </summary>
	static bool SkipsGuides => GameConfigurations.Instance.GetMyConfig<bool>("SkipCartasGuid");

	/// <summary>Where fingers point on a key: its picture, or the key itself.</summary>
	Node? Spot(string button) => Node.Find(button) is { } node ? node.TryFind("GuideImage") ?? node : null;

	void InitGuides()
	{
		if (Archive.GetGuidLevel() == GuidLevel.TaskGuidPart1 && !isGuiding && !SkipsLesson)
		{
			// Set here and not in the coroutine, because the club and chest checks below run
			// before the coroutine gets to its finger.
			isGuiding = true;
			StartRoutine(TaskGuid());
		}
		TryGuideToClub(windows: 0);
		// The two numbers move on when the text has been read, not when it appears. A player who
		// leaves in between sees it again.
		if (Archive.GetEquipStep() == 6 && Archive.GetStartEquip() == 2)
			Lesson.Say("TXT_01139", () =>
			{
				Archive.SetEquipStep(7);
				Archive.SetStartEquip(3);
			});
		// Once is enough: who left the store without a look at the chest must still get to his next match.
		if (StoreManager.Instance.GuidingChestItem is { isGuided: false, diamondCount: not 0 } && !isGuiding && Archive.GetChestGuideLevel() != 1)
		{
			isGuiding = true;
			Lesson.Say("TXT_Tutorial_Chest1", () =>
			{
				Archive.SetChestGuideLevel(1);
				Lesson.Point(Spot("VC_StoreButton"));
			});
		}
	}

	void HearGuides(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgResieveCartasSkill:
				// The coroutine waits for open windows to close, so the new level is stored first
				// and survives if the player leaves during the wait.
				isGuiding = true;
				Archive.SetGuidLevel(GuidLevel.SelectSkill);
				StartRoutine(f1());
				break;
			case OPCODE_GAME.MsgStadiumUpdateEnd when !SkipsGuides:
				Show("ActivitiesGroup", DataCenter.Instance.UnlockedMaxStaNum > 1);
				// Exactly one window must be open at this moment, whereas InitGuides asks for
				// none.
				TryGuideToClub(windows: 1);
				break;
			case OPCODE_GAME.MsgGuidClub: Lesson.Point(Spot("ClubButton"), () => Lesson.Say("TXT_00010", null)); break;
			case OPCODE_GAME.MsgShowTaskGuid: SetTaskGuidType(((ClientInnerMsg)message).Get<int>("GuidType")); break;
			case OPCODE_GAME.MsgContinueMatchGuid: Later(0.5f, () => Lesson.Say("TXT_00634", null)); break;
			// If there are no daily awards, the comparison with null is false and the case doesn't
			// apply. The stored mark limits the hint to one time.
			case OPCODE_GAME.OpDailyRewardClose when Me.DailyAwards?.Loginlastawardindex >= 2 && Archive.GetStartEquip() == 0
				&& Stored.GetInt("HaveReceiveFirstDailyReward") == 0 && !SkipsLesson:
				Stored.Set("HaveReceiveFirstDailyReward", 1);
				Lesson.Point(Spot("EquipButton"));
				break;
			case OPCODE_GAME.OpGetDiamondAfterDiamond: ShowDiamonds(((GetDiamondAfterDiamond)message).Count); break;
		}
	}

	/// <summary>
	/// A chain of steps: text, gift window, second text, finger. The level stays at GetDiamond
	/// until the callback of the gift window, so if the chain breaks off before that,
	/// CheckGuidLevel sends the request again.
	/// </summary>
	void ShowDiamonds(int count) => Lesson.Say("TXT_00672", () => Open(WindowID.Win_RecieveGifts, true,
		new List<VC_GiftItem> { Gift((uint)ECSIndexHelper.Instance.GetDiamondGlobalId(), count) },
		(Action)(() =>
		{
			Archive.SetGuidLevel(GuidLevel.GotoBuyChest);
			Lesson.Say("TXT_00622", () => Lesson.Point(Spot("VC_StoreButton")));
		})));

	/// <summary>Starts the step that the player has come to.</summary>
	void CheckGuidLevel()
	{
		if (DataCenter.Instance.isHaveLetterFromFans)
			HandleLetterFromFans();
		// IsPastLesson decides whether a player at this level may go on. The switch below reads
		// the level anew instead of relying on the value tested here.
		if (Archive.GetGuidLevel() == GuidLevel.MatchGuide && !IsPastLesson())
			return;
		if (SkipsGuides)
			return;
		switch (Archive.GetGuidLevel())
		{
			case GuidLevel.FirsMatch:
				Guide("TXT_00996", () => Lesson.Point(Spot("MatchButton"), () => { }), () =>
				{
					Archive.SetFirstAfterMatchAdsReward();
					HandleSkipGuide();
				});
				break;
			// Without a current card level or without fans the step is passed over, and the level
			// stays the same for a later check.
			case GuidLevel.ShowCartas when Me.CurrentCartaslevelId != 0 && Me.Fans != 0:
				BeginGuide();
				StartRoutine(ShowCartas());
				break;
			case GuidLevel.SelectSkill when Me.LastCartasLevelId != 0: Guide("TXT_00621", FingerPowverFun); break;
			case GuidLevel.UseSkill: StartRoutine(ShowUseSkillGuide()); break;
			case GuidLevel.UsingSkillOver:
				if (!Archive.GetMainViewStadiumButtonCanVisible())
					Archive.SetMainViewStadiumButtonCanVisible();
				Show("SelectStadiumButton", true);
				Lesson.Point(Spot("SelectStadiumButton"));
				break;
			case GuidLevel.SelectStadium:
				// The level moves on before the finger appears, so this hint isn't repeated if the
				// player ignores it.
				Archive.SetGuidLevel(GuidLevel.AfterSelectStudium);
				Later(0.5f, () => Lesson.Point(Spot("MatchButton"), block: false, elsewhere: FingerGuide.CloseBlock));
				break;
			case GuidLevel.GotoBuyChest:
				// Skipping the chest also selects the quick-start match before the next step is
				// looked up.
				Guide("TXT_00672", () => Lesson.Point(Spot("VC_StoreButton")), () =>
				{
					Game.Instance.CurrSelectGameType = GAME_TYPE.GAME_QUICK_START;
					HandleSkipGuide();
				});
				break;
			case GuidLevel.WearEquipmentOver:
				isGuiding = true;
				Archive.SetEquipGuideOver();
				Archive.SetGuidLevel(GuidLevel.ClubGuid);
				break;
			case GuidLevel.TaskGet: Lesson.Point(Spot("PowerButton")); break;
			case GuidLevel.GetDiamond:
				// Nothing is shown yet. The reply arrives in HearGuides as
				// OpGetDiamondAfterDiamond, and ShowDiamonds continues from there.
				BeginGuide();
				Game.Instance.SendExternalMsg(new GetDiamondAfterDiamond());
				break;
			case GuidLevel.SelectTourMatch: StartRoutine(LeagueGuide()); break;
			case GuidLevel.WinningStreakReturn: Archive.SetGuidLevel(GuidLevel.TaskGuidEnd); break;
		}
	}

	/// <summary>
	/// Closes the windows before the step begins, so that its text and finger don't compete with
	/// them. Call it ahead of anything that opens a window of its own.
	/// </summary>
	void BeginGuide()
	{
		ViewManager.Instance.CloseAllWindow();
		isGuiding = true;
	}

	void Guide(string textId, Action onexit, Action? onSkip = null)
	{
		BeginGuide();
		Lesson.Say(textId, onexit, onSkip);
	}

	void HandleSkipGuide()
	{
		// The level has to move first, or CheckGuidLevel would start the skipped step again. The
		// next step may begin within this same call.
		Archive.SkipToNextGuide();
		isGuiding = false;
		CheckGuidLevel();
	}

	IEnumerator LeagueGuide()
	{
		yield return null;
		yield return null;
		// Guide closes all windows, including those that opened during the two frames of waiting.
		Guide("TXT_00994", () => Lesson.Point(Spot("RankingButton")), () =>
		{
			Archive.SetLeagueIsGuideStep(3);
			HandleSkipGuide();
		});
	}

	IEnumerator ShowCartas()
	{
		// The mask covers the three seconds before the text. The level changes in the finger's
		// callback, so a player who leaves earlier gets this step again.
		Show("Mask", true);
		yield return Wait.Seconds(3);
		Show("Mask", false);
		Lesson.Say("TXT_00632", () => Lesson.Point(Node.Find("LetterIcon"), () => Archive.SetGuidLevel(GuidLevel.RecieveCartasSkill), FingerGuide.MyDirection.down), HandleSkipGuide);
	}

	IEnumerator f1()
	{
		// The message can arrive while windows are still open, and this text must not appear until
		// the last one is gone.
		yield return Wait.Until(() => ViewManager.Instance.windowsCount == 0);
		yield return Wait.Seconds(0.01f);
		Lesson.Say("TXT_00621", FingerPowverFun, HandleSkipGuide);
	}

	void FingerPowverFun()
	{
		DataCenter.Instance.RecordEvent(RecordEventType.SkillPowerupsGuide);
		Lesson.Point(Spot("PowerButton"));
	}

	IEnumerator ShowUseSkillGuide()
	{
		if (Archive.GetMainViewUseSkillOver())
			yield break;
		Lesson.Say("TXT_00625", () => Lesson.Point(Spot("MatchButton")), HandleSkipGuide);
		yield return null;
		// Stored one frame after the text appears, without waiting for the player to finish. The
		// hint is therefore given once, even if they leave in the middle.
		Archive.SetMainViewUseSkillOver();
	}

	IEnumerator TaskGuid()
	{
		for (var frame = 0; frame < 3; frame++)
			yield return null;
		// Windows that opened during the three frames count as well. In that case no finger
		// appears and the stored level stays as it is.
		if (ViewManager.Instance.windowsCount == 0)
			Lesson.Point(Spot("TaskButton"), direction: FingerGuide.MyDirection.down);
		else
			Base.Log.Error("[MainMenu] Cannot start task guide. There are open windows.");
	}

	/// <summary>Other screens ask the hub to point at one of its keys.</summary>
	void SetTaskGuidType(int guidType)
	{
		// For example, 5 points down at LetterIcon. A number without an entry, such as 4, gives an
		// empty name, and the check of its length below then starts nothing.
		var (target, direction) = guidType switch
		{
			1 => ("MatchButton", FingerGuide.MyDirection.up),
			2 => ("VC_StoreButton", FingerGuide.MyDirection.up),
			3 => ("PowerButton", FingerGuide.MyDirection.up),
			5 => ("LetterIcon", FingerGuide.MyDirection.down),
			6 => ("RankingButton", FingerGuide.MyDirection.down),
			7 => ("ChatButton", FingerGuide.MyDirection.up),
			8 => ("ClubButton", FingerGuide.MyDirection.up),
			_ => ("", default),
		};
		if (guidType == 3 && Archive.GetGuidLevel() == GuidLevel.TaskGuidPart1)
			Lesson.Point(Spot(target));
		if (target.Length > 0)
			StartRoutine(StartTaskGuide(target, direction));
	}

	IEnumerator StartTaskGuide(string target, FingerGuide.MyDirection direction)
	{
		yield return null;
		yield return null;
		// This finger doesn't block the rest of the screen, and a tap elsewhere closes it.
		Lesson.Point(Spot(target), direction: direction, block: false, elsewhere: FingerGuide.CloseBlock);
	}

	void TryGuideToClub(int windows)
	{
		// The club data must have arrived and contain no club; if the message itself is null, the
		// pattern fails and the guide waits for another call. The number of windows has to match
		// exactly, because callers start from different situations.
		if (!Archive.GetClubHaveGuided() && ClubsAreOpen && DataCenter.Instance.myClubDataMsg is { Club: null }
			&& !isGuiding && ViewManager.Instance.windowsCount == windows && !SkipsGuides)
			StartRoutine(GuideGoToClub());
	}

	IEnumerator GuideGoToClub()
	{
		yield return null;
		yield return null;
		// Stored before the finger appears, so the guide isn't offered a second time, whether or
		// not the player follows it.
		Archive.SetClubHaveGuided(1);
		Archive.SetGuidLevel(GuidLevel.ClubGuid);
		isGuiding = true;
		Lesson.Point(Spot("ClubButton"));
	}

	IEnumerator GuideGoToMatch()
	{
		Lesson.Point(Spot("MatchButton"), block: false);
		// The finger disappears by itself after three seconds, even if the player does nothing.
		yield return Wait.Seconds(3);
		FingerGuide.CloseBlock();
	}
}
