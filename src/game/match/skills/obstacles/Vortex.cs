/*
 * Sets up the model's looping animation on creation, then advances it in the fixed updates that
 * VortexGenerater forwards.
 */
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A whirlwind that catches the ball.</summary>
public sealed class Vortex : Entity
{
	protected override void OnCreated()
	{
		base.OnCreated();
		var spinner = Node.GetOrAdd<Animator>();
		// Looping is set on a copy of the first clip, so the loaded one stays unchanged.
		if (Assets.Load<GlbFile>("GamePlay/Vortex")?.Clips is [var clip, ..])
			spinner.SetClip(clip.Name, clip with { Loop = true });
		spinner.Play("spin");
	}

	public override void OnFixedUpdate() => UpdateAnimator(Time.DeltaTimeS);

	public override Etype GetEntityType() => Etype.Votex;
}
