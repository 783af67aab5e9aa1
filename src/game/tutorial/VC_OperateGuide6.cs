namespace ZT4.Client;

/// <summary>
/// The tutorial's first exercise for the keeper. It also replaces the final exercise for players who have failed that one several times.
/// </summary>
public sealed class VC_OperateGuide6 : GuidedSave
{
	protected override int Number => VC_OperateGuide7.NeedsHelp ? Round : 6;
}
