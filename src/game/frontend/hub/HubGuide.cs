using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows tutorial hints in the hub, depending on the player's progress.</summary>
public sealed class HubGuide : HubPart
{
	internal static bool SkipsTutorial => GameConfigurations.Instance.GetMyConfig<bool>("SkipBeginerTutorial");

	static bool SkipsGuides => GameConfigurations.Instance.GetMyConfig<bool>("SkipCartasGuid");

	static bool HasNeverPlayed => PlayerLevelManager.Instance.MatchesPlayed == 0 && !Archive.GetHasPlayedFriendly();

	static bool HasFanLetter => Me.CurrentCartaslevelId != 0 && Me.Fans != 0;

	static bool CanUpgradeSkill =>
		SkillManager.Instance.GetSkillConfigs().Exists(static s => VC_SkillItem.CanUpgrade(s, SkillManager.Instance.GetSkillInfo(s.SkillId)));

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		if (paras.Get<VC_MainMenu.OpenReason>(0) == VC_MainMenu.OpenReason.Play)
			StartRoutine(GuideGoToMatch());
	}

	/// <summary>
	/// Returns the node that a tutorial hint points at: the icon of the given button, or the button itself if it has no icon.
	/// </summary>
	Node? FindTarget(string buttonName) => Hub.Node.FindChildRecursive(buttonName) is { } node ? node.TryFind("GuideImage") ?? node : null;

	/// <summary>Shows the most important tutorial hint that is due.</summary>
	internal void ShowNextStep()
	{
		if (SkipsGuides || Game.Instance.IsBeginner || hasShownStep || HasNeverPlayed && Archive.GetHasSkippedFirstHints())
			return;
		// Before the player's first match, show every hint that is due. After that, interrupt the player only once between matches, except
		// to continue a tutorial.
		var wasInterrupted = !HasNeverPlayed && DataCenter.Instance.WasInterrupted;
		// Announce the career before the tutorial begins a new topic. Otherwise, players would only learn about it after many more matches.
		Action[] tutorials = Archive.GetGuidLevel() is GuidLevel.TaskGuidPart1 or GuidLevel.TaskGet
			? [CheckPVEUnlock, CheckGuidLevel]
			: [CheckGuidLevel, CheckPVEUnlock];
		Action[] steps = wasInterrupted
			? [ContinueGuideToMatch, PraiseEquipment]
			: [.. tutorials, GuideGoToClub, GuideToChest, GuideToWardrobe, PraiseEquipment];
		foreach (var step in steps)
			if (!Hub.isGuiding)
				step();
		if (Hub.isGuiding)
			DataCenter.Instance.MarkInterrupted();
	}

	/// <summary>
	/// Continues a tutorial that has sent the player to another page, such as the skills page. When they return, a hint points at the match
	/// button.
	/// </summary>
	void ContinueGuideToMatch()
	{
		if (Archive.GetGuidLevel() is GuidLevel.UseSkill or GuidLevel.SelectStadium)
			CheckGuidLevel();
		else if (PVEManager.Instance.ShowPVEGuide() == 2)
			CheckPVEUnlock();
	}

	bool hasShownStep;

	/// <summary>Starts a tutorial hint, or returns false if it has to wait, for example because a window is open.</summary>
	bool BeginGuide()
	{
		if (Hub.isGuiding || ViewManager.Instance.windowsCount > 0 || !IsCurrent || ChatManager.Instance.HasFriendInvitation)
			return false;
		Hub.BeginGuide();
		return hasShownStep = true;
	}

	void SayThenPoint(string textId, string targetName, Action onSkip, Action? onTapped = null,
		FingerGuide.MyDirection direction = FingerGuide.MyDirection.up)
	{
		if (BeginGuide())
			Tutorial.SayThenPoint(textId, () => FindTarget(targetName), onSkip, onTapped, direction);
	}

	void Hint(string targetName, Action? onIgnored = null, FingerGuide.MyDirection direction = FingerGuide.MyDirection.up)
	{
		if (BeginGuide())
			Tutorial.Hint(Hub.Node.FindChildRecursive(targetName)?.TryFind("HintPlace") ?? FindTarget(targetName), onIgnored, direction);
	}

	/// <summary>Shows the hint for the player's current tutorial step.</summary>
	void CheckGuidLevel()
	{
		switch (Archive.GetGuidLevel())
		{
			case GuidLevel.GetDiamond when BeginGuide():
				Game.Instance.SendExternalMsg(new GetDiamondAfterDiamond());
				break;
			case GuidLevel.GotoBuyChest: Hint("VC_StoreButton", static () => Archive.SetGuidLevel(GuidLevel.SelectTourMatch)); break;
			// Before the player's first match, point at the match button. The hint about the league follows after the match.
			case GuidLevel.SelectTourMatch or GuidLevel.FirsMatch when HasNeverPlayed:
				SayThenPoint(Texts.FirstMatch, "MatchButton", SkipFirstHints);
				break;
			case GuidLevel.SelectTourMatch:
				SayThenPoint(Texts.InLeagueNow, "RankingButton", static () =>
				{
					Archive.SetLeagueIsGuideStep(3);
					Archive.SkipToNextGuide();
				});
				break;
			case GuidLevel.ShowLeagueGroupGuid: Archive.SetGuidLevel(GuidLevel.FirsMatch); break;
			// Players with a fan letter see the hint about fan letters next. All others get a text that encourages them to keep playing.
			case GuidLevel.FirsMatch when HasFanLetter:
				Archive.SetGuidLevel(GuidLevel.ShowCartas);
				CheckGuidLevel();
				break;
			case GuidLevel.FirsMatch when BeginGuide():
				Archive.SetGuidLevel(GuidLevel.ShowCartas);
				Tutorial.ShowTip(Texts.KeepPlaying);
				break;
			// Skip the hints about fan letters if the player has already opened a fan letter.
			case GuidLevel.ShowCartas or GuidLevel.RecieveCartasSkill when Me.LastCartasLevelId != 0:
				Archive.SetGuidLevel(GuidLevel.SelectSkill);
				CheckGuidLevel();
				break;
			case GuidLevel.ShowCartas when HasFanLetter:
				SayThenPoint(Texts.FirstFanLetter, "FansTipButton", Archive.SkipToNextGuide,
					static () => Archive.SetGuidLevel(GuidLevel.RecieveCartasSkill), FingerGuide.MyDirection.down);
				break;
			case GuidLevel.SelectSkill when Me.LastCartasLevelId != 0: PointToSkills(); break;
			case GuidLevel.UseSkill when !Archive.GetMainViewUseSkillOver():
				Archive.SetMainViewUseSkillOver();
				Hint("MatchButton");
				break;
			case GuidLevel.UsingSkillOver when DataCenter.Instance.UnlockedMaxStaNum > 1: Archive.SetGuidLevel(GuidLevel.None); break;
			case GuidLevel.UsingSkillOver:
				if (!Archive.GetMainViewStadiumButtonCanVisible())
					Archive.SetMainViewStadiumButtonCanVisible();
				// Don't show this hint together with the hint about the career, because both point at the same button.
				if (!CareerIsNew)
					Hint("SelectStadiumButton", static () => Archive.SetGuidLevel(GuidLevel.AfterSelectStudium));
				break;
			case GuidLevel.SelectStadium:
				Archive.SetGuidLevel(GuidLevel.AfterSelectStudium);
				Hint("MatchButton");
				break;
			case GuidLevel.WearEquipmentOver:
				Archive.SetEquipGuideOver();
				Archive.SetGuidLevel(GuidLevel.ClubGuid);
				break;
			case GuidLevel.TaskGuidPart1:
				Hint("TaskButton", static () => Archive.SetGuidLevel(GuidLevel.TaskGuidEnd), FingerGuide.MyDirection.down);
				break;
			// Only show the hint about skill upgrades if the player can afford one.
			case GuidLevel.TaskGet when CanUpgradeSkill:
				Hint("PowerButton", static () => Archive.SetGuidLevel(GuidLevel.None));
				break;
			case GuidLevel.WinningStreakReturn when BeginGuide():
				Archive.SetGuidLevel(GuidLevel.TaskGuidEnd);
				if (Hub.Node.FindChildRecursive("WinningStreak") is { ActiveInTree: true } streakButton)
				{
					var target = StreakStrip.IsVisible(streakButton) ? streakButton.FindChildRecursive("WithStrip") : streakButton;
					TutorialGuide.Show("", TextManager.Instance[Texts.EachWinIsOneStep], null, target, TutorialGuide.MyDirection.none, true, null, 1);
				}
				break;
		}
	}

	void PointToSkills()
	{
		if (!SkillView.HasChosen)
		{
			SayThenPoint(Texts.NewSkills, "PowerButton", Archive.SkipToNextGuide,
				static () => DataCenter.Instance.RecordEvent(RecordEventType.SkillPowerupsGuide));
			return;
		}
		SkillView.ToNextGuide();
		CheckGuidLevel();
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.OpGetDiamondAfterDiamond: AnnounceFreeDiamonds(((GetDiamondAfterDiamond)message).Count); break;
			case OPCODE_GAME.MsgResieveCartasSkill when Archive.GetGuidLevel() == GuidLevel.RecieveCartasSkill:
				Archive.SetGuidLevel(GuidLevel.SelectSkill);
				StartRoutine(ContinueAfterLetter());
				break;
			case OPCODE_GAME.MsgShowTaskGuid: SetTaskGuidType(((ClientInnerMsg)message).Get<int>("GuidType")); break;
			case OPCODE_GAME.MsgContinueMatchGuid:
				RegisterTimer(0.5f, () =>
				{
					if (BeginGuide())
						Tutorial.ShowTip(Texts.KeepPlaying);
				});
				break;
		}
	}

	/// <summary>Tells the player that they get free diamonds for their first chest.</summary>
	/// <param name="count">The number of free diamonds, or 0 if the player has already received them</param>
	void AnnounceFreeDiamonds(int count)
	{
		Archive.SetGuidLevel(GuidLevel.GotoBuyChest);
		if (count == 0)
		{
			PointToStore();
			return;
		}
		MainView.Instance?.SetPendingDiamonds(count);
		Tutorial.Say(Texts.FreeChestInStore, () =>
		{
			GiveDiamonds(count);
			PointToStore();
		}, () =>
		{
			GiveDiamonds(count);
			SkipFirstHints();
		}, () => FindTarget("VC_StoreButton"));

		void PointToStore() => Tutorial.PointAndBlock(FindTarget("VC_StoreButton"), SkipFirstHints);
	}

	/// <summary>Ends all hints until the player's first match.</summary>
	internal static void SkipFirstHints()
	{
		Archive.SetHasSkippedFirstHints();
		if (Archive.GetGuidLevel() == GuidLevel.GotoBuyChest)
			Archive.SkipToNextGuide();
	}

	/// <summary>Lets the free diamonds fly to the player's diamond counter.</summary>
	void GiveDiamonds(int diamonds)
	{
		RewardFlight.Show([new(ECSIndexHelper.Instance.GetDiamondGlobalId(), diamonds)]);
		RegisterTimer(RewardFlight.FlightTime, static () => MainView.Instance?.SetPendingDiamonds(0));
	}

	IEnumerator ContinueAfterLetter()
	{
		Hub.EndGuide();
		yield return RunWithoutWindows(PointToSkills);
	}

	static IEnumerator RunWithoutWindows(Action step)
	{
		yield return Wait.Until(static () => ViewManager.Instance.windowsCount == 0);
		yield return Wait.Seconds(HubNews.PauseAfterWindow);
		step();
	}

	/// <summary>Points at a button of the hub.</summary>
	void SetTaskGuidType(int guidType)
	{
		var (targetName, direction) = guidType switch
		{
			1 => ("MatchButton", FingerGuide.MyDirection.up),
			2 => ("VC_StoreButton", FingerGuide.MyDirection.up),
			3 => ("PowerButton", FingerGuide.MyDirection.up),
			5 => ("FansTipButton", FingerGuide.MyDirection.down),
			6 => ("RankingButton", FingerGuide.MyDirection.down),
			7 => ("ChatButton", FingerGuide.MyDirection.up),
			8 => ("ClubButton", FingerGuide.MyDirection.up),
			_ => ("", default),
		};
		// The hint tells the player to start an online match, so make sure that the match button doesn't start the career.
		if (guidType == 1)
			GetPart<HubMatch>().SelectOnlineMode();
		if (targetName.Length > 0)
			StartRoutine(StartTaskGuide(targetName, direction));
	}

	IEnumerator StartTaskGuide(string targetName, FingerGuide.MyDirection direction)
	{
		yield return null;
		yield return null;
		Hint(targetName, direction: direction);
	}

	void GuideGoToClub()
	{
		if (Archive.GetClubHaveGuided() || !HubClub.IsOpen || DataCenter.Instance.Login.myClubDataMsg is not { Club: null })
			return;
		Archive.SetClubHaveGuided(1);
		Archive.SetGuidLevel(GuidLevel.ClubGuid);
		Hint("ClubButton");
	}

	// Tells the player that they can now afford a chest, and points at the store button.
	void GuideToChest()
	{
		// Skip the hint for players who come from the store, because they have already seen the chests.
		if (StoreManager.Instance.GuidingChestItem is { isGuided: false, diamondCount: not 0 } && Archive.GetChestGuideLevel() != 1
			&& ViewManager.Instance.PreViewId != ViewID.NewStoreView)
		{
			if (!BeginGuide())
				return;
			// Mark the hint as seen immediately, because the player may never click on the store button.
			Archive.SetChestGuideLevel(1);
			// Open the text first, then show the finger that points at the store button. In the opposite order, the finger would move the
			// text to a different place.
			Tutorial.ShowTip(Texts.SavedEnoughForChest);
			Tutorial.Hint(FindTarget("VC_StoreButton"));
		}
	}

	/// <summary>After the player's first daily reward, shows a finger that points at the wardrobe button.</summary>
	void GuideToWardrobe()
	{
		const string HintShownKey = "HaveReceiveFirstDailyReward";
		if (Me.DailyAwards is not { Loginlastawardindex: >= 2 } || Archive.GetStartEquip() != 0 || PlayerShowView.EquipmentLocked
			|| SkipsTutorial || SavedSettings.GetInt(HintShownKey) != 0)
			return;
		SavedSettings.Set(HintShownKey, 1);
		Hint("EquipButton");
	}

	void PraiseEquipment()
	{
		if (Archive.GetEquipStep() != 6 || Archive.GetStartEquip() != 2 || !BeginGuide())
			return;
		Archive.SetEquipStep(7);
		Archive.SetStartEquip(3);
		Tutorial.ShowTip(Texts.LookingGood);
	}

	IEnumerator GuideGoToMatch()
	{
		yield return null;
		Hint("MatchButton");
	}

	/// <summary>Whether the career is unlocked, and the tutorial still has to lead the player to it.</summary>
	static bool CareerIsNew => NeedsCareerGuide && PVEManager.Instance.ShowPVEGuide() < 3;

	/// <summary>Whether the career is unlocked, and the player still has to complete its tutorial.</summary>
	static bool NeedsCareerGuide => PVEManager.EnablePVE && !PVEManager.Instance.IsPVElocked() && Archive.GetNeedPVEGuide();

	void CheckPVEUnlock()
	{
		if (!NeedsCareerGuide)
			return;
		switch (PVEManager.Instance.ShowPVEGuide())
		{
			case 0:
				EventLog.LogEvent("PVE_unlock");
				SayThenPoint(Texts.CareerIsOpen, "SelectStadiumButton", static () => Archive.SetPVEGuide(5),
					static () => Archive.SetPVEGuide(1));
				break;
			case 2:
				Hint("MatchButton");
				Archive.SetPVEGuide(3);
				break;
		}
	}
}
