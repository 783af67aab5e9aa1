namespace ZT4.Client;

/// <summary>Takes all input while something moves; only who opened it closes it.</summary>
public sealed class EmptyBlockWindow : UIWindowBase
{
	public override bool EscKeyBack => false;

	public override bool NeedAnimation => false;
}
