using Engine;

namespace ZT4.Client;

/// <summary>Plays a particle effect on a UI element while it's visible.</summary>
public sealed class ColorBar : Component
{
	protected override void OnCreated() => Effects.OnWidget(EffectID.equip_up_color_bar, Node);
}
