using Engine;

namespace ZT4.Client;

/// <summary>Lets rays and sparks come from its widget while that shows.</summary>
public sealed class ColorBar : Component
{
	protected override void OnCreated() => Effects.OnWidget(EffectID.equip_up_color_bar, Node);
}
