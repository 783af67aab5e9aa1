using Zt4Proto;

namespace ZT4.Client;

/// <summary>The tutorial exercise for a dipping shot, which flies over the keeper and then drops.</summary>
public sealed class VC_OperateGuide3 : ShootingGuide
{
	protected override int ExerciseNumber => 3;

	protected override string HowToShoot => Texts.HowToDipAgain;

	protected override void Explain() => Tutorial.Say(IsFirstTry ? Texts.HowToDip : HowToShoot, HintSlide);

	public override bool PreProcessGesture(List<TouchRecord> touches) => IsDip(touches);

	protected override void OnShooted(SShootingParams shot) => ApplyDip(shot);
}
