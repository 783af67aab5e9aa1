using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Base class for the phases of a dive. It rotates the keeper while the animation plays.</summary>
public abstract class DivePhase : PlayerState
{
	/// <summary>The rotation in which the keeper faces straight away from the goal.</summary>
	protected static readonly Quaternion FacingPitch = Rotations.Around(Vector3.UnitY, 180);

	protected Quaternion TurnFrom = Quaternion.Identity, TurnTo = Quaternion.Identity;
	float lastProgress;

	protected string CurrentClip => Player.GetAnimationCurrentName();

	protected bool IsShortJump => CurrentClip.StartsWith("gk_save_middle", StringComparison.Ordinal);

	protected bool IsSidestep => Player.GetAnimationCurrentClipId() is AnimationId.GkMoveToLeft or AnimationId.GkMoveToRight;

	protected void ResetTurn() => (TurnFrom, TurnTo, lastProgress) = (Quaternion.Identity, Quaternion.Identity, 0);

	/// <summary>
	/// Starts the next animation of a dive. If the previous animation is still running, the keeper moves smoothly from one to the other.
	/// </summary>
	/// <param name="fadeShare">The duration of the transition, as a fraction of the next animation</param>
	protected void FadeTo(AnimationId id, float fadeShare)
	{
		if (Player.GetAnimationPercent() < 1)
			Player.CrossFaceClip(id, fadeShare);
		else
			Player.SetAnimationClip(id);
	}

	/// <param name="endShare">The time at which the keeper's rotation is complete, as a fraction of the animation</param>
	protected void UpdateTurn(float endShare = 1)
	{
		// The keeper must finish rotating before the dive animation ends. If the animation's progress is lower than in the previous frame, the
		// animation has already ended and started again, so use the final rotation.
		var progress = Player.GetAnimationPercent();
		lastProgress = progress >= lastProgress ? progress : 1;
		if (TurnFrom != TurnTo)
			Player.SetRotation(Quaternion.Slerp(TurnFrom, TurnTo, Math.Min(1, lastProgress / endShare)));
	}

	protected void StandStill() => Player.Speed = Player.Acceleration = Vector3.Zero;

	protected void StayAboveGround()
	{
		if (Player.GetPosition() is { Z: < 0 } position)
			Player.SetPosition(position with { Z = 0 });
	}

	protected AnimationEventInfo? CallAt(float normalizedTime, Action callback)
	{
		if (Player.Animator is not { } animator)
			return null;
		AnimationEventInfo info = new(animator, normalizedTime, CurrentClip, _ => callback());
		AnimationManager.Instance.AddAnimationEvent(info);
		return info;
	}

	protected static void RemoveEvent(ref AnimationEventInfo? info)
	{
		AnimationManager.Instance.RemoveAnimationEvent(info);
		info = null;
	}
}
