namespace ZT4.Client;

/// <summary>The same on the other side, later in the match and without the words before it.</summary>
public sealed class VC_KeepGuideRound3 : VC_KeepGuide
{
	protected override int Side => -1;

	protected override void Explain() => IsPaused = false;

	public override GuideType GetGuideType() => GuideType.KeepGuideRound3;

	public override bool NeedInitial => base.NeedInitial && Game.Instance.GetMyRoundResult().Count == 2;
}
