/*
 * Teaches the curl in one of two ways, depending on IsFirstTry. The first try is a chain of
 * callbacks: a text, a tap on the skill button, a second text, the skill, then the swipe hint.
 * Later tries use the skill at once and show only the swipe text.
 */
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The tutorial exercise in which the player uses a skill to curl a shot.</summary>
public sealed class VC_OperateGuide4 : ShootingGuide
{
	const int CurlSkill = 3;

	/// <summary>How long the effect of the skill is shown, in seconds.</summary>
	const float SkillTime = 0.8f;

	protected override int ExerciseNumber => 4;

	protected override string HowToShoot => Texts.HowToCurl;

	protected override void Explain()
	{
		if (IsFirstTry)
		{
			// Visible only until the second text closes, when PointAtSkill hides it again.
			Node.FindChildRecursive("SkillButton")!.Active = true;
			Tutorial.Say(Texts.TapCurlSkill, PointAtSkill);
		}
		else
		{
			UseSkill();
			Tutorial.Say(HowToShoot, HintSlide);
		}
	}

	void PointAtSkill()
	{
		var skillButton = Node.FindChildRecursive("SkillButton")!;
		Tutorial.Point(skillButton, () => Tutorial.Say(Texts.WhatCurlSkillDoes, () =>
		{
			skillButton.Active = false;
			UseSkill();
			// Waits 0.8 seconds before the swipe hint, so that it doesn't overlap the effect that
			// UseSkill has just started.
			RegisterTimer(SkillTime, HintSlide);
		}));
	}

	static void UseSkill()
	{
		SkillManager.Instance.UseAbility(CurlSkill, 1, SkillUser.MyPlayer);
		SkillManager.Instance.ShowUserEffect(CurlSkill);
	}

	public override bool PreProcessGesture(List<TouchRecord> touches) => IsCurl(touches);

	protected override string GetCorrectionText(List<TouchRecord> touches) => GetCurlCorrectionText(touches);

	protected override void OnShooted(SShootingParams shot) => ApplyCurl(shot);

	protected override void EndExercise()
	{
		base.EndExercise();
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgReleaseSkill));
	}
}
