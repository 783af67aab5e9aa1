using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Leads new players through the hub, one thing at a time and each once. How far they are is kept with their account.</summary>
public sealed class HubGuide : HubPart
{
	internal static bool SkipsLesson => GameConfigurations.Instance.GetMyConfig<bool>("SkipBeginerTutorial");

	static bool SkipsGuides => GameConfigurations.Instance.GetMyConfig<bool>("SkipCartasGuid");

	/// <summary>He has played no match.</summary>
	static bool HasNeverPlayed => PlayerLevelManager.Instance is { Level: 1, Exp: 0 };

	static bool HasFanLetter => Me.CurrentCartaslevelId != 0 && Me.Fans != 0;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		if (paras.Get<VC_MainMenu.OpenReason>(0) == VC_MainMenu.OpenReason.Play)
			StartRoutine(GuideGoToMatch());
	}

	/// <summary>Where fingers point on a key: its picture, or the key itself.</summary>
	Node? FindTarget(string button) => Hub.Node.FindChildRecursive(button) is { } node ? node.TryFind("GuideImage") ?? node : null;

	/// <summary>What may be said after a return, the most urgent first. Only one of them speaks.</summary>
	internal void ShowNextStep()
	{
		if (SkipsGuides || Game.Instance.IsBeginner || hasShownStep)
			return;
		// Before his first match all belongs together.
		var wasInterrupted = !HasNeverPlayed && DataCenter.Instance.WasInterrupted;
		foreach (var step in (ReadOnlySpan<Action>)(wasInterrupted ? [ContinueGuideToMatch, PraiseEquipment] : [CheckGuidLevel, CheckPVEUnlock, GuideGoToClub, GuideToChest, GuideToWardrobe, PraiseEquipment]))
			if (!Hub.isGuiding)
				step();
		if (Hub.isGuiding)
			DataCenter.Instance.MarkInterrupted();
	}

	/// <summary>He comes from where he was led, and has yet to hear how it goes on.</summary>
	void ContinueGuideToMatch()
	{
		if (Archive.GetGuidLevel() is GuidLevel.UseSkill or GuidLevel.SelectStadium)
			CheckGuidLevel();
		else if (PVEManager.Instance.ShowPVEGuide() == 2)
			CheckPVEUnlock();
	}

	bool hasShownStep;

	/// <summary>Takes the word. False while somebody else has it, or a friend calls: the step then waits for the next return.</summary>
	bool BeginGuide()
	{
		if (Hub.isGuiding || ViewManager.Instance.windowsCount > 0 || !IsCurrent || ChatManager.Instance.HasFriendInvitation)
			return false;
		Hub.BeginGuide();
		return hasShownStep = true;
	}

	void Lead(string textId, string target, Action skip, Action? tapped = null, FingerGuide.MyDirection direction = FingerGuide.MyDirection.up)
	{
		if (BeginGuide())
			Lesson.Lead(textId, () => FindTarget(target), skip, tapped, direction);
	}

	void Hint(string target, Action? ignored = null, FingerGuide.MyDirection direction = FingerGuide.MyDirection.up)
	{
		if (BeginGuide())
			Lesson.Hint(Hub.Node.FindChildRecursive(target)?.TryFind("HintPlace") ?? FindTarget(target), ignored, direction);
	}

	/// <summary>Begins the step that the player has come to.</summary>
	void CheckGuidLevel()
	{
		switch (Archive.GetGuidLevel())
		{
			case GuidLevel.GetDiamond when BeginGuide():
				Game.Instance.SendExternalMsg(new GetDiamondAfterDiamond());
				break;
			case GuidLevel.GotoBuyChest: Hint("VC_StoreButton", static () => Archive.SetGuidLevel(GuidLevel.SelectTourMatch)); break;
			// Whoever has not played yet has no place of his own in the league.
			case GuidLevel.SelectTourMatch or GuidLevel.FirsMatch when HasNeverPlayed: Lead(Texts.FirstMatch, "MatchButton", static () => { }); break;
			case GuidLevel.SelectTourMatch:
				Lead(Texts.InLeagueNow, "RankingButton", static () =>
				{
					Archive.SetLeagueIsGuideStep(3);
					Archive.SkipToNextGuide();
				});
				break;
			case GuidLevel.ShowLeagueGroupGuid: Archive.SetGuidLevel(GuidLevel.FirsMatch); break;
			// Who has won already has something better to hear than to keep playing.
			case GuidLevel.FirsMatch when HasFanLetter:
				Archive.SetGuidLevel(GuidLevel.ShowCartas);
				CheckGuidLevel();
				break;
			case GuidLevel.FirsMatch when BeginGuide():
				Archive.SetGuidLevel(GuidLevel.ShowCartas);
				Lesson.Remark(Texts.KeepPlaying);
				break;
			// Who has found his first letter himself knows them.
			case GuidLevel.ShowCartas or GuidLevel.RecieveCartasSkill when Me.LastCartasLevelId != 0:
				Archive.SetGuidLevel(GuidLevel.SelectSkill);
				CheckGuidLevel();
				break;
			case GuidLevel.ShowCartas when HasFanLetter:
				Lead(Texts.FirstFanLetter, "FansTipButton", Archive.SkipToNextGuide, static () => Archive.SetGuidLevel(GuidLevel.RecieveCartasSkill), FingerGuide.MyDirection.down);
				break;
			case GuidLevel.SelectSkill when Me.LastCartasLevelId != 0: LeadToSkills(); break;
			case GuidLevel.UseSkill when !Archive.GetMainViewUseSkillOver():
				Archive.SetMainViewUseSkillOver();
				Hint("MatchButton");
				break;
			case GuidLevel.UsingSkillOver when DataCenter.Instance.UnlockedMaxStaNum > 1: Archive.SetGuidLevel(GuidLevel.None); break;
			case GuidLevel.UsingSkillOver:
				if (!Archive.GetMainViewStadiumButtonCanVisible())
					Archive.SetMainViewStadiumButtonCanVisible();
				// About the same key the career has words.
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
			case GuidLevel.TaskGuidPart1: Hint("TaskButton", static () => Archive.SetGuidLevel(GuidLevel.TaskGuidEnd), FingerGuide.MyDirection.down); break;
			// Until he can pay for a better skill there is nothing to point at.
			case GuidLevel.TaskGet when SkillManager.Instance.GetSkillConfigs().Exists(static s => VC_SkillItem.CanUpgrade(s, SkillManager.Instance.GetSkillInfo(s.SkillId))):
				Hint("PowerButton", static () => Archive.SetGuidLevel(GuidLevel.None));
				break;
			case GuidLevel.WinningStreakReturn when BeginGuide():
				Archive.SetGuidLevel(GuidLevel.TaskGuidEnd);
				if (Hub.Node.FindChildRecursive("WinningStreak") is { ActiveInTree: true } flame)
					TutorialGuide.Show("", TextManager.Instance[Texts.EachWinIsOneStep], null, StreakStrip.IsVisible(flame) ? flame.FindChildRecursive("WithStrip") : flame, TutorialGuide.MyDirection.none, true, null, 1);
				break;
		}
	}

	void LeadToSkills()
	{
		if (!SkillView.HasChosen)
		{
			Lead(Texts.NewSkills, "PowerButton", Archive.SkipToNextGuide, static () => DataCenter.Instance.RecordEvent(RecordEventType.SkillPowerupsGuide));
			return;
		}
		SkillView.ToNextGuide();
		CheckGuidLevel();
	}

	public override void ReciveMessage(IMessage message)
	{
		switch (message.OpCode())
		{
			case OPCODE_GAME.OpGetDiamondAfterDiamond: ShowDiamonds(((GetDiamondAfterDiamond)message).Count); break;
			case OPCODE_GAME.MsgResieveCartasSkill when Archive.GetGuidLevel() == GuidLevel.RecieveCartasSkill:
				Archive.SetGuidLevel(GuidLevel.SelectSkill);
				StartRoutine(ContinueAfterLetter());
				break;
			case OPCODE_GAME.MsgShowTaskGuid: SetTaskGuidType(((ClientInnerMsg)message).Get<int>("GuidType")); break;
			case OPCODE_GAME.MsgContinueMatchGuid:
				RegisterTimer(0.5f, () =>
				{
					if (BeginGuide())
						Lesson.Remark(Texts.KeepPlaying);
				});
				break;
		}
	}

	/// <summary>Some that were given before are not given again, and then there is nothing to tell.</summary>
	void ShowDiamonds(int count)
	{
		Archive.SetGuidLevel(GuidLevel.GotoBuyChest);
		if (count == 0)
		{
			ToStore();
			return;
		}
		MainView.Instance?.SetPendingDiamonds(count);
		Lesson.Say(Texts.FreeChestInStore, () =>
		{
			GiveDiamonds(count);
			ToStore();
		}, () =>
		{
			GiveDiamonds(count);
			Archive.SkipToNextGuide();
		}, () => FindTarget("VC_StoreButton"));

		void ToStore() => Lesson.Insist(FindTarget("VC_StoreButton"), Archive.SkipToNextGuide);
	}

	/// <summary>They fly into the purse, and count as they land.</summary>
	void GiveDiamonds(int diamonds)
	{
		RewardFlight.Show([new(ECSIndexHelper.Instance.GetDiamondGlobalId(), diamonds)]);
		RegisterTimer(RewardFlight.FlightTime, static () => MainView.Instance?.SetPendingDiamonds(0));
	}

	IEnumerator ContinueAfterLetter()
	{
		Hub.EndGuide();
		yield return RunWithoutWindows(LeadToSkills);
	}

	static IEnumerator RunWithoutWindows(Action step)
	{
		yield return Wait.Until(static () => ViewManager.Instance.windowsCount == 0);
		yield return Wait.Seconds(HubNews.Pause);
		step();
	}

	/// <summary>Other screens ask the hub to point at one of its keys.</summary>
	void SetTaskGuidType(int guidType)
	{
		var (target, direction) = guidType switch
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
		// What he was sent to do counts in no career.
		if (guidType == 1)
			GetPart<HubMatch>().ChooseOnline();
		if (target.Length > 0)
			StartRoutine(StartTaskGuide(target, direction));
	}

	IEnumerator StartTaskGuide(string target, FingerGuide.MyDirection direction)
	{
		yield return null;
		yield return null;
		Hint(target, direction: direction);
	}

	void GuideGoToClub()
	{
		if (Archive.GetClubHaveGuided() || !HubClub.IsOpen || DataCenter.Instance.Login.myClubDataMsg is not { Club: null })
			return;
		Archive.SetClubHaveGuided(1);
		Archive.SetGuidLevel(GuidLevel.ClubGuid);
		Hint("ClubButton");
	}

	// Once is enough: who left the store without a look at the chest must still get to his next match.
	void GuideToChest()
	{
		// Who comes from the chests has seen them.
		if (StoreManager.Instance.GuidingChestItem is { isGuided: false, diamondCount: not 0 } && Archive.GetChestGuideLevel() != 1 && ViewManager.Instance.PreViewId != ViewID.NewStoreView)
		{
			if (!BeginGuide())
				return;
			// He may have other things in mind: the chest is still there later.
			Archive.SetChestGuideLevel(1);
			// Before the finger, or it would make room for that as for a window.
			Lesson.Remark(Texts.SavedEnoughForChest);
			Lesson.Hint(FindTarget("VC_StoreButton"));
		}
	}

	/// <summary>Once, after the first of the days' gifts.</summary>
	void GuideToWardrobe()
	{
		const string Led = "HaveReceiveFirstDailyReward";
		if (Me.DailyAwards is not { Loginlastawardindex: >= 2 } || Archive.GetStartEquip() != 0 || PlayerShowView.EquipmentLocked || SkipsLesson || Stored.GetInt(Led) != 0)
			return;
		Stored.Set(Led, 1);
		Hint("EquipButton");
	}

	void PraiseEquipment()
	{
		if (Archive.GetEquipStep() != 6 || Archive.GetStartEquip() != 2 || !BeginGuide())
			return;
		Archive.SetEquipStep(7);
		Archive.SetStartEquip(3);
		Lesson.Remark(Texts.LookingGood);
	}

	IEnumerator GuideGoToMatch()
	{
		yield return null;
		Hint("MatchButton");
	}

	/// <summary>It has opened, and he has not yet been led into it.</summary>
	static bool CareerIsNew => NeedsCareerGuide && PVEManager.Instance.ShowPVEGuide() < 3;

	/// <summary>It is open, and he has not been shown round.</summary>
	static bool NeedsCareerGuide => PVEManager.EnablePVE && !PVEManager.Instance.IsPVElocked() && Archive.GetNeedPVEGuide();

	void CheckPVEUnlock()
	{
		if (!NeedsCareerGuide)
			return;
		switch (PVEManager.Instance.ShowPVEGuide())
		{
			case 0:
				EventLog.LogEvent("PVE_unlock");
				Lead(Texts.CareerIsOpen, "SelectStadiumButton", static () => Archive.SetPVEGuide(5), static () => Archive.SetPVEGuide(1));
				break;
			case 2:
				Hint("MatchButton");
				Archive.SetPVEGuide(3);
				break;
		}
	}
}
