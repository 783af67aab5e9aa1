using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A curled shot, with the help of a skill.</summary>
public sealed class VC_OperateGuide4 : ShootingGuide
{
	const int CurlSkill = 3;

	/// <summary>Seconds in which the skill shows itself.</summary>
	const float SkillTime = 0.8f;

	protected override int Number => 4;

	protected override void Explain()
	{
		if (IsFirstTry)
		{
			Node.Find("SkillButton")!.Active = true;
			Lesson.Say("TXT_00759", PointAtSkill);
		}
		else
		{
			UseSkill();
			Lesson.Say("TXT_00991", HintSlide);
		}
	}

	void PointAtSkill()
	{
		var key = Node.Find("SkillButton")!;
		Lesson.Point(key, () => Lesson.Say("TXT_00990", () =>
		{
			key.Active = false;
			UseSkill();
			RegisterTimer(SkillTime, HintSlide);
		}));
	}

	static void UseSkill()
	{
		SkillManager.Instance.UseAbility(CurlSkill, 1, SkillUser.MyPlayer);
		SkillManager.Instance.ShowUserEffect(CurlSkill);
	}

	// The practice asks for a curl. A hook to the left looks like one, but gives the ball none.
	public override bool PreProcessGesture(List<TouchRecord> touches)
	{
		TouchRecord start = new(), bend = new(), end = new();
		bool isSpoon = false, isArc = false;
		return ball!.GetSampledTouchPoints(touches, ref isSpoon, ref isArc, start, bend, end) && isArc && end.posX < bend.posX
			&& SwipeShot.Of(start, bend, end, touches.MinBy(static t => t.posY)!, isArc, ball.GetPosition()) is { Curl: not 0 };
	}

	protected override void OnShooted(SShootingParams shot)
	{
		Set(shot, 1, [0.9230557f, -0.5f, 0.5170658f]);
		shot.RotSpeed = -483.8047f;
	}

	protected override void Leave()
	{
		base.Leave();
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgReleaseSkill));
	}
}
