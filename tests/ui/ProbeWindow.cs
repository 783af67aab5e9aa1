/*
 * A window that logs to Probe.Events, so its entries are interleaved with those of the views in
 * call order.
 */
using Google.Protobuf;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public sealed class ProbeWindow : UIWindowBase
{
	public bool BlocksInput { get; set; } = true;

	public Action? OnClosing { get; set; }

	public override bool EnabledBlock => BlocksInput;

	/// <summary>
	/// Closes the window itself, so a click needs no further setup.
	/// </summary>
	public override Action? ClickAction => CloseWindow;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Probe.Events.Add($"{WindowId} open {string.Join(',', paras)}");
	}

	public override void OnClose()
	{
		base.OnClose();
		Probe.Events.Add($"{WindowId} close");
		OnClosing?.Invoke();
	}

	public override void ReciveMessage(IMessage message)
	{
		// Records just these two kinds of message, so that others don't disturb the expected
		// lists.
		if (message.OpCode() is OPCODE_GAME.OpCoincountChanged or OPCODE_GAME.MsgReturnMain)
			Probe.Events.Add($"{WindowId} {message.OpCode()}");
	}
}
