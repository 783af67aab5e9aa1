namespace ZT4.Client;

/// <summary>
/// Helps the player with their second save in a practice match: the ball stops until the player has swiped to the right point.
/// </summary>
public sealed class VC_KeepGuideRound3 : VC_KeepGuide
{
	protected override int Side => -1;

	protected override void Explain() => IsPaused = false;

	public override GuideType GetGuideType() => GuideType.KeepGuideRound3;

	public override bool NeedInitial => base.NeedInitial && Game.Instance.GetMyRoundResult().Count == 2;
}
