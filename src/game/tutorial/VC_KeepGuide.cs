namespace ZT4.Client;

/// <summary>
/// Helps the player with their first save in a practice match: the ball stops until the player has swiped to the right point.
/// </summary>
public class VC_KeepGuide : GuidedSave
{
	protected override int ExerciseNumber => 0;

	public override GuideType GetGuideType() => GuideType.KeepingGuide;

	public override bool NeedInitial => Tutorial.IsPracticeMatch && Game.Instance.GameMode == E_GAME_MODE.EGM_GOALKEEPING;
}
