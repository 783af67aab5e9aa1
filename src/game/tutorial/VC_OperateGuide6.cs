namespace ZT4.Client;

/// <summary>The first save.</summary>
public sealed class VC_OperateGuide6 : GuidedSave
{
	protected override int Number => 6;
}
