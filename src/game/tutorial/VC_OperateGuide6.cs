namespace ZT4.Client;

/// <summary>
/// The first tutorial exercise for the keeper. It also replaces the last exercise if the player has failed there several times.
/// </summary>
public sealed class VC_OperateGuide6 : GuidedSave
{
	protected override int Number => VC_OperateGuide7.NeedsHelp ? Round : 6;
}
