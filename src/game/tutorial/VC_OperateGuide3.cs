using Zt4Proto;

namespace ZT4.Client;

/// <summary>A dipping shot: over the keeper and down again.</summary>
public sealed class VC_OperateGuide3 : ShootingGuide
{
	/// <summary>Degrees that the swipe rises at least.</summary>
	const float Steep = 60;

	protected override int Number => 3;

	protected override void Explain() => Lesson.Say(IsFirstTry ? "TXT_00760" : "TXT_00989", HintSlide);

	public override bool PreProcessGesture(List<TouchRecord> touches)
	{
		TouchRecord start = new(), top = new(), end = new();
		bool isSpoon = false, isArc = false;
		return ball!.GetSampledTouchPoints(touches, ref isSpoon, ref isArc, start, top, end)
			&& top.posY < start.posY && top.posY < end.posY && start.posX <= end.posX
			&& MathF.Atan2(start.posY - top.posY, Math.Abs(top.posX - start.posX)) * 180 / MathF.PI > Steep;
	}

	protected override void OnShooted(SShootingParams shot)
	{
		Set(shot, 1, [0.6184623f, -0.110412166f, 0.651413f]);
		shot.RotSpeed = 0.625f;
	}
}
