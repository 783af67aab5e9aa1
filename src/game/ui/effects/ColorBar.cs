using Engine;

namespace ZT4.Client;

/// <summary>Plays a particle effect on a UI element.</summary>
public sealed class ColorBar : Component
{
	protected override void OnCreated() => Effects.OnWidget(EffectID.equip_up_color_bar, Node);
}
