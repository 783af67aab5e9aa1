namespace ZT4.Client;

/// <summary>
/// Helps with the first save in a practice match. The ball stops until the player has swiped to the point where it will arrive.
/// </summary>
public class VC_KeepGuide : GuidedSave
{
	protected override int Number => 0;

	public override GuideType GetGuideType() => GuideType.KeepingGuide;

	public override bool NeedInitial => Lesson.IsPracticeMatch && Game.Instance.GameMode == E_GAME_MODE.EGM_GOALKEEPING;
}
