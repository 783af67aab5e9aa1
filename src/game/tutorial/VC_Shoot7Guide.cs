namespace ZT4.Client;

/// <summary>My first kick in a practice match: a straight one.</summary>
public class VC_Shoot7Guide : ShootingGuide
{
	protected override int Number => 0;

	/// <summary>Kicks that I have taken before.</summary>
	protected virtual int Kicks => 0;

	public override GuideType GetGuideType() => GuideType.ShootGuide;

	public override bool NeedInitial => Lesson.Practises && Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING && Game.Instance.GetMyRoundResult().Count == Kicks;

	protected override void Explain() => Lesson.Say("TXT_00756", HintSlide);

	public override bool PreProcessGesture(List<TouchRecord> touches) => !IsDip(touches) && !IsCurl(touches);
}
