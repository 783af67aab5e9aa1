using Zt4Proto;

namespace ZT4.Client;

/// <summary>The hint for the player's third shot in a practice match. The ball has to rise over the keeper and then drop.</summary>
public sealed class VC_Shoot7GuideRound3 : VC_Shoot7Guide
{
	protected override int PreviousShots => 2;

	public override GuideType GetGuideType() => GuideType.ShootGuideRound3;

	protected override string HowToShoot => Texts.HowToDip;

	protected override void Explain() => Tutorial.Say(HowToShoot, HintSlide);

	public override bool PreProcessGesture(List<TouchRecord> touches) => IsDip(touches);

	protected override void OnShooted(SShootingParams shot) => ApplyDip(shot);
}
