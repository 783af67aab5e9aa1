namespace ZT4.Client;

/// <summary>Covers the view without blocking input.</summary>
public sealed class Win_Mask : UIWindowBase
{
	public override bool EnabledBlock => false;

	public override bool EscKeyBack => false;

	public override bool NeedAnimation => false;
}
