namespace ZT4.Client;

/// <summary>The first shot: any swipe will do.</summary>
public sealed class VC_OperateGuide1 : ShootingGuide
{
	protected override int Number => 1;

	protected override void Explain()
	{
		Lesson.Say(GuideSever.Instance.ground1IsFarst ? "TXT_00985" : "TXT_00756", HintSlide);
		GuideSever.Instance.ground1IsFarst = true;
	}
}
