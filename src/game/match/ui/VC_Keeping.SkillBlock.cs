/*
 * Runs the countdown for using skills at the start of a round. OnOpen calls OpenSkillBlock, which
 * looks up the widgets beside this view and, if skills are allowed, starts SkillReadyBlockTime;
 * for a local keeper outside career mode and the first steps, that coroutine starts the ring
 * animation in parallel. Both count down from SkillSeconds on their own and stand still while
 * FrameDuration is 0. HideSkillBlock, also called when the shooter runs or shoots, leaves the
 * skill bar alone, so the bar stays until the countdown hides it.
 */
using System.Collections;
using System.Numerics;
using Engine;

namespace ZT4.Client;

// The first seconds of a round, in which the keeper can activate skills but can't dive yet. They end early if the shooter starts to run.
public sealed partial class VC_Keeping
{
	const float SkillSeconds = 5;

	Node? skillReadyBlock, skillBar;
	Text? skillReadyTimeText, tempSkillReadyTimeText;
	Image? skillReadyAnimationImage, skillReadyBgImage;

	/// <summary>The colours of the countdown ring, from empty to full.</summary>
	public Colour[] SkillGradient { get; set; } = [new(0.94f, 0.27f, 0.24f), new(1, 0.76f, 0.18f), new(0.39f, 0.86f, 0.37f)];

	/// <summary>The time since the last frame, in seconds. 0 while the round is paused.</summary>
	static float FrameDuration => Win_MatchMenu.IsRoundPaused ? 0 : Clock.Delta;

	void OpenSkillBlock()
	{
		skillReadyBlock = Node.Parent!.Child("SkillReadyBlock");
		skillBar = Node.Parent.Child("VC_Skill");
		skillReadyTimeText = skillReadyBlock?.Get<Text>("SkillReadyText");
		tempSkillReadyTimeText = skillReadyBlock?.Get<Text>("TempText");
		skillReadyAnimationImage = skillReadyBlock?.Get<Image>("AnimationImage");
		skillReadyBgImage = skillReadyBlock?.Get<Image>("BgImage");

		var useSkills = Game.IsInviteFight_CanUseSkill && DebugViewManagaer.Instance.ShowSkill;
		ShowSkillBlock(useSkills);
		if (useSkills)
			ViewStartCourtine(SkillReadyBlockTime());
	}

	void ShowSkillBlock(bool show)
	{
		if (skillReadyBlock != null)
			skillReadyBlock.Active = show;
		if (skillBar != null)
			skillBar.Active = show;
	}

	void HideSkillBlock()
	{
		if (skillReadyBlock != null)
			skillReadyBlock.Active = false;
	}

	IEnumerator SkillReadyBlockTime()
	{
		if (Game.IsBeginner)
		{
			HideSkillBlock();
			SoundsManger.Instance.Play(SoundID.Whistle, false, false);
			yield break;
		}
		if (!IsMine)
			yield break;
		if (IsCareer)
		{
			HideSkillBlock();
			yield break;
		}

		var skillCount = SkillManager.Instance.GetEquipedKeepSkillCount();
		ViewStartCourtine(SkillCountTimeAnimation(skillCount));
		if (skillReadyBlock != null)
			skillReadyBlock.Active = true;
		Write(tempSkillReadyTimeText, "");
		// The number is rounded up, so 4.2 seconds left shows as 5. Without equipped skills the
		// text stays empty, but the loop still takes the full time before it hides the skill bar.
		for (var timeLeft = SkillSeconds; timeLeft > 0; timeLeft -= FrameDuration)
		{
			Write(skillReadyTimeText, skillCount > 0 ? ((int)MathF.Ceiling(timeLeft)).ToString() : "");
			yield return null;
		}
		ShowSkillBlock(false);

		static void Write(Text? text, string value)
		{
			if (text != null)
				text.Value = value;
		}
	}

	/// <summary>Shrinks the countdown ring and changes its colour.</summary>
	IEnumerator SkillCountTimeAnimation(int equippedSkillCount)
	{
		if (skillReadyAnimationImage is not { } ring || skillReadyBgImage is not { } background)
			yield break;
		ring.Enabled = background.Enabled = equippedSkillCount != 0;
		if (equippedSkillCount == 0)
			yield break;

		var scale = equippedSkillCount switch { 1 => 0.7f, 2 => 0.9f, _ => 1 };
		background.Node.LocalScale = new(scale, scale, 1);
		if (skillReadyTimeText != null)
			skillReadyTimeText.Node.LocalScale = new(scale, scale, 1);
		// The loop ends when the ring becomes inactive, not when the time is up. Clamping keeps
		// the share at 0 if the time left turns negative.
		for (var timeLeft = SkillSeconds; ring.Active; timeLeft -= FrameDuration)
		{
			var share = Math.Clamp(timeLeft / SkillSeconds, 0, 1);
			ring.Node.LocalScale = new Vector3(scale * share, scale * share, 1);
			ring.Colour = Sample(SkillGradient, share);
			yield return null;
		}
	}

	/// <summary>
	/// Picks a colour by linear interpolation between neighbours. With three colours, a share of
	/// 0.75 gives position 1.5, halfway between the second and third. A share of 1 gives position
	/// 2, but the index is capped at 1 so that index + 1 stays inside the array.
	/// </summary>
	static Colour Sample(Colour[] colours, float share)
	{
		var position = share * (colours.Length - 1);
		var index = Math.Min((int)position, colours.Length - 2);
		return colours.Length < 2 ? colours.FirstOrDefault(Colour.White)
			: Colour.Lerp(colours[index], colours[index + 1], position - index);
	}
}
