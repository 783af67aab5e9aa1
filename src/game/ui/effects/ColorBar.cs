using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Lets coloured sparks run along its object while that shows.</summary>
public sealed class ColorBar : Component
{
	protected override void OnEnabled() => Effects.Instance.Play(EffectID.equip_up_color_bar, Node.Position - new Vector3(0, 0, 0.2f), loop: true);

	protected override void OnDisabled() => Effects.Instance.Stop(EffectID.equip_up_color_bar);
}
