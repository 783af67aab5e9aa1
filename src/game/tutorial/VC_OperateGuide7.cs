using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A slow ball that the player saves by himself, on either side.</summary>
public sealed class VC_OperateGuide7 : KeepingGuide
{
	protected override int Number => 7;

	protected override void TakeOver()
	{
		base.TakeOver();
		Lesson.Say(IsFirstTry ? "TXT_00993" : "TXT_00006", static () => StandsStill = false);
	}

	protected override void OnShooted(SShootingParams shot)
	{
		Set(shot, 0.9f, [0.96357334f, Chance.Game.Next(2) == 0 ? -0.13344246f : 0.13344246f, 0.44637725f]);
		shot.Strength = 0.45049307f;
	}
}
