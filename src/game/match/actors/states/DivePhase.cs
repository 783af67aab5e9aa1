using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>What the phases of a dive share: the keeper turns from one pose to another while his movement runs.</summary>
public abstract class DivePhase : PlayerState
{
	/// <summary>Towards the shooter.</summary>
	protected static readonly Quaternion Facing = Rotations.Around(Vector3.UnitY, 180);

	protected Quaternion TurnFrom = Quaternion.Identity, TurnTo = Quaternion.Identity;
	float percent;

	protected string Shown => Player.GetAnimationCurrentName();

	protected bool ShowsShortJump => Shown.StartsWith("gk_save_middle", StringComparison.Ordinal);

	protected bool ShowsStep => Player.GetAnimationCurrentClipId() is AnimationId.GkMoveToLeft or AnimationId.GkMoveToRight;

	protected void NoTurn() => (TurnFrom, TurnTo, percent) = (Quaternion.Identity, Quaternion.Identity, 0);

	/// <summary>After a short leap he is still in the middle of a clip when the next one begins. It takes him along from there.</summary>
	/// <param name="share">of the next clip</param>
	protected void FadeTo(AnimationId id, float share)
	{
		if (Player.GetAnimationPercent() < 1)
			Player.CrossFaceClip(id, share);
		else
			Player.SetAnimationClip(id);
	}

	/// <param name="until">share of the clip after which he has turned</param>
	protected void UpdateTurn(float until = 1)
	{
		// One that has begun again is over.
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
