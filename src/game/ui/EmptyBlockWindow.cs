namespace ZT4.Client;

/// <summary>
/// An invisible window that blocks all input, for example during an animation. The code that opens the window must also close it.
/// </summary>
public sealed class EmptyBlockWindow : UIWindowBase
{
	public override bool EscKeyBack => false;

	public override bool NeedAnimation => false;
}
