using Google.Protobuf;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

/// <summary>A view component that records all calls.</summary>
public class Probe : ViewComponetBase
{
	public static readonly List<string> Events = [];

	public bool Wanted { get; set; } = true;

	public bool LetsBack { get; set; } = true;

	public Action? Closing { get; set; }

	public override bool NeedInitial => Wanted;

	public override bool EscKeyBack => LetsBack;

	void Note(string what) => Events.Add($"{Node.Name} {what}");

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Note($"open {string.Join(',', paras)}");
	}

	public override void OnClose()
	{
		base.OnClose();
		Note("close");
		Closing?.Invoke();
	}

	public override void OnBack(object?[] paras) => Note("back");

	public override void OnReleaseToPool() => Note("release");

	public override void OnResumeFromPool(object?[] para) => Note($"resume {string.Join(',', para)}");

	public override void ReciveMessage(IMessage message)
	{
		if (message.OpCode() == OPCODE_GAME.OpCoincountChanged)
			Note("message");
	}
}
