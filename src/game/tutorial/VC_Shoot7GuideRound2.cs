using Zt4Proto;

namespace ZT4.Client;

/// <summary>The hint for the player's second shot in a practice match. The player has to curl the ball.</summary>
public sealed class VC_Shoot7GuideRound2 : VC_Shoot7Guide
{
	protected override int PreviousShots => 1;

	public override GuideType GetGuideType() => GuideType.ShootGuideRound2;

	protected override string HowToShoot => Texts.HowToCurl;

	protected override void Explain() => Tutorial.Say(HowToShoot, HintSlide);

	public override bool PreProcessGesture(List<TouchRecord> touches) => IsCurl(touches);

	protected override string GetCorrectionText(List<TouchRecord> touches) => GetCurlCorrectionText(touches);

	protected override void OnShooted(SShootingParams shot) => ApplyCurl(shot);
}
