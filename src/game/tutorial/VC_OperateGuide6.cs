namespace ZT4.Client;

/// <summary>The first save, and the last one for who has missed it a few times.</summary>
public sealed class VC_OperateGuide6 : GuidedSave
{
	protected override int Number => VC_OperateGuide7.NeedsHelp ? Round : 6;
}
