namespace ZT4.Client;

/// <summary>The tutorial's first exercise for the keeper. Players who fail the final exercise several times get this one instead.</summary>
public sealed class VC_OperateGuide6 : GuidedSave
{
	protected override int ExerciseNumber => VC_OperateGuide7.NeedsHelp ? Round : 6;
}
