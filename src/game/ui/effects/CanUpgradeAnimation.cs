using Engine;

namespace ZT4.Client;

/// <summary>Hints, for as long as it shows, that something can be upgraded.</summary>
public sealed class CanUpgradeAnimation : Component
{
	Animator? ani;

	protected override void OnCreated() => ani = Get<Animator>();

	protected override void OnEnabled()
	{
		if (ani == null)
			return;
		ani.Enabled = true;
		ani.Play("play");
	}

	protected override void OnDisabled()
	{
		if (ani != null)
			ani.Enabled = false;
	}
}
