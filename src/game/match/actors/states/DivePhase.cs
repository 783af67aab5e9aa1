using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>What the phases of a dive share: the keeper turns from one pose to another while his movement runs.</summary>
public abstract class DivePhase : PlayerState
{
	/// <summary>Towards the shooter.</summary>
	protected static readonly Quaternion Facing = Turn.Around(Vector3.UnitY, 180);

	protected Quaternion m_StartRot = Quaternion.Identity, m_EndRot = Quaternion.Identity;
	float percent;

	protected string Shown => Player.GetAnimationCurrentName();

	protected bool ShowsShortJump => Shown.StartsWith("gk_save_middle", StringComparison.Ordinal);

	protected bool ShowsStep => Player.GetAnimationCurrentClipId() is AnimationId.GkMoveToLeft or AnimationId.GkMoveToRight;

	protected void NoTurn() => (m_StartRot, m_EndRot, percent) = (Quaternion.Identity, Quaternion.Identity, 0);

	protected void TurnOn()
	{
		// One that has begun again is over.
		var now = Player.GetAnimationPercent();
		percent = now >= percent ? now : 1;
		if (m_StartRot != m_EndRot)
			Player.SetRotation(Quaternion.Slerp(m_StartRot, m_EndRot, percent));
	}

	protected void StandStill() => Player.Speed = Player.Acceleration = Vector3.Zero;

	protected void StayAboveGround()
	{
		if (Player.GetPosition() is { Z: < 0 } place)
			Player.SetPosition(place with { Z = 0 });
	}

	protected AnimationEventInfo? At(float normalizedTime, Action then)
	{
		if (Player.Animator is not { } animator)
			return null;
		AnimationEventInfo info = new(animator, normalizedTime, Shown, _ => then());
		AnimationManager.Instance.AddAnimationEvent(info);
		return info;
	}

	protected static void Forget(ref AnimationEventInfo? info)
	{
		AnimationManager.Instance.RemoveAnimationEvent(info);
		info = null;
	}
}
