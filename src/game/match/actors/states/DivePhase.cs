using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Base class for the phases of a dive. It rotates the keeper while the animation plays.</summary>
public abstract class DivePhase : PlayerState
{
	/// <summary>The rotation in which the keeper faces straight away from the goal.</summary>
	protected static readonly Quaternion Facing = Rotations.Around(Vector3.UnitY, 180);

	protected Quaternion TurnFrom = Quaternion.Identity, TurnTo = Quaternion.Identity;
	float percent;

	protected string Shown => Player.GetAnimationCurrentName();

	protected bool ShowsShortJump => Shown.StartsWith("gk_save_middle", StringComparison.Ordinal);

	protected bool ShowsStep => Player.GetAnimationCurrentClipId() is AnimationId.GkMoveToLeft or AnimationId.GkMoveToRight;

	protected void NoTurn() => (TurnFrom, TurnTo, percent) = (Quaternion.Identity, Quaternion.Identity, 0);

	/// <summary>
	/// Starts the next animation of a dive. If the previous animation is still running, the keeper moves smoothly from one to the other.
	/// </summary>
	/// <param name="share">The duration of the transition, as a fraction of the next animation</param>
	protected void FadeTo(AnimationId id, float share)
	{
		if (Player.GetAnimationPercent() < 1)
			Player.CrossFaceClip(id, share);
		else
			Player.SetAnimationClip(id);
	}

	/// <param name="until">The time at which the keeper's rotation is complete, as a fraction of the animation</param>
	protected void UpdateTurn(float until = 1)
	{
		// The keeper must finish rotating before the dive animation ends. If the animation's progress is lower than in the previous frame, the
		// animation has already ended and started again, so use the final rotation.
		var now = Player.GetAnimationPercent();
		percent = now >= percent ? now : 1;
		if (TurnFrom != TurnTo)
			Player.SetRotation(Quaternion.Slerp(TurnFrom, TurnTo, Math.Min(1, percent / until)));
	}

	protected void StandStill() => Player.Speed = Player.Acceleration = Vector3.Zero;

	protected void StayAboveGround()
	{
		if (Player.GetPosition() is { Z: < 0 } place)
			Player.SetPosition(place with { Z = 0 });
	}

	protected AnimationEventInfo? CallAt(float normalizedTime, Action then)
	{
		if (Player.Animator is not { } animator)
			return null;
		AnimationEventInfo info = new(animator, normalizedTime, Shown, _ => then());
		AnimationManager.Instance.AddAnimationEvent(info);
		return info;
	}

	protected static void RemoveEvent(ref AnimationEventInfo? info)
	{
		AnimationManager.Instance.RemoveAnimationEvent(info);
		info = null;
	}
}
