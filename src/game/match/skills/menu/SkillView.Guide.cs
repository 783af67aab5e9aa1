using System.Collections;
using Base;

namespace ZT4.Client;

// Teaches new players how to choose and upgrade skills.
partial class SkillView
{
	/// <summary>Whether the tutorial is showing the player how to choose skills.</summary>
	public static bool s_isGuiding { get; set; }

	static uint GuideSkill(string role) => GameConfigurations.Instance.GetMyConfig<uint>($"SelectSkillGuild{role}Id");

	/// <summary>Whether the player has equipped at least one skill.</summary>
	public static bool HasChosen => SkillManager.Instance.GetGrooves().Any(static g => g is { ShootSkillId: not 0 } or { KeepSkillId: not 0 });

	void StartGuide()
	{
		if (Archive.GetGuidLevel() == GuidLevel.SelectSkill && DataCenter.Instance.MyPlayerMsg?.BasicData is { LastCartasLevelId: not 0 })
			GuideFirstChoice();
		else if (Archive.GetGuidLevel() == GuidLevel.TaskGet)
			ViewStartCourtine(PointAtUpgrade());
	}

	void GuideFirstChoice()
	{
		static bool Owned(uint id) => SkillManager.Instance.GetSkillInfo(id) is { OwnedCount: > 0 };
		var shoot = GuideSkill("Shoot");
		if (HasChosen || !Owned(shoot) || !Owned(GuideSkill("Keep")) || FindItem(shoot) == null)
		{
			ToNextGuide();
			return;
		}
		s_isGuiding = true;
		// Search for the skill in the list each time the tutorial points at it. The list may have been refilled while the player was reading the
		// text.
		Tutorial.SayThenPoint(Texts.TapShootingSkill, () => FindItem(shoot)?.Node, ToNextGuide);
	}

	void ContinueAfterChoice()
	{
		FingerGuide.CloseBlock();
		if (type == PanelType.Shooting)
			Tutorial.SayThenPoint(Texts.PickKeepingSkill, () => _pageController.GetTabButton(1).Node, ToNextGuide,
				direction: FingerGuide.MyDirection.down);
		else
		{
			ToNextGuide();
			Tutorial.ShowTip(Texts.SkillsReady,
				() => Tutorial.Hint(_pageController.GetCloseButton()?.Node, direction: FingerGuide.MyDirection.down));
		}
	}

	IEnumerator KeepGuide()
	{
		yield return null;
		var skill = GuideSkill("Keep");
		if (FindItem(skill) is { } cell)
		{
			Tutorial.PointAndBlock(cell.Node, ToNextGuide);
			yield break;
		}
		s_isGuiding = false;
		Log.Error("SkillGuide not find skill, SelectSkillGuildShootId: " + skill);
	}

	public static void ToNextGuide()
	{
		Archive.SetGuidLevel(GuidLevel.UseSkill);
		Archive.SetSkillGuideOver();
		s_isGuiding = false;
	}

	IEnumerator PointAtUpgrade()
	{
		yield return null;
		if (VisibleItems.FirstOrDefault(static i => i.CanUpgradeNow) is { } cell)
			Tutorial.Hint(cell.Node);
		else
			Archive.SetGuidLevel(GuidLevel.None);
	}

	IEnumerator LeaveGuide()
	{
		yield return null;
		yield return null;
		Archive.SetGuidLevel(GuidLevel.None);
		Tutorial.Hint(_pageController.GetCloseButton()?.Node, direction: FingerGuide.MyDirection.down);
	}

	static void EndGuide()
	{
		if (s_isGuiding && Archive.GetGuidLevel() == GuidLevel.SelectSkill)
		{
			Archive.SetGuidLevel(GuidLevel.UseSkill);
			Archive.SetSkillGuideOver();
		}
		s_isGuiding = false;
		if (Archive.GetGuidLevel() == GuidLevel.TaskGet)
			Archive.SetGuidLevel(GuidLevel.None);
	}
}
