/*
 * Stands in for real views and writes each lifecycle call to a shared list, so tests can compare
 * the order of calls across views and windows.
 */
using Google.Protobuf;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

/// <summary>A view component that records all calls.</summary>
public class Probe : ViewComponetBase
{
	/// <summary>
	/// Static and also used by ProbeWindow. Entries outlive a test, so clear the list before
	/// relying on its content.
	/// </summary>
	public static readonly List<string> Events = [];

	public bool NeedsInitialising { get; set; } = true;

	public bool AllowsBack { get; set; } = true;

	public Action? OnClosing { get; set; }

	public override bool NeedInitial => NeedsInitialising;

	public override bool EscKeyBack => AllowsBack;

	void RecordEvent(string eventName) => Events.Add($"{Node.Name} {eventName}");

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		// Without parameters, the entry still ends with a space after "open".
		RecordEvent($"open {string.Join(',', paras)}");
	}

	public override void OnClose()
	{
		base.OnClose();
		// Recorded before the callback, so anything that the callback triggers appears later in
		// the list.
		RecordEvent("close");
		OnClosing?.Invoke();
	}

	public override void OnBack(object?[] paras) => RecordEvent("back");

	public override void OnReleaseToPool() => RecordEvent("release");

	public override void OnResumeFromPool(object?[] para) => RecordEvent($"resume {string.Join(',', para)}");

	public override void ReciveMessage(IMessage message)
	{
		if (message.OpCode() == OPCODE_GAME.OpCoincountChanged)
			RecordEvent("message");
	}
}
