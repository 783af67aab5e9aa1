using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Notifies the Lua scripts of clothes and balls when a match starts or ends, and forwards messages to them.</summary>
public sealed class VC_PartProxy : ViewComponetBase
{
	// Iterate backwards, because clothes and balls may remove themselves from the list when they're notified.
	static void ForEach(Action<PartBase, IMessage?> call, IMessage? message = null)
	{
		var parts = EquipManager.Instance.parts;
		for (var i = parts.Count - 1; i >= 0; i = Math.Min(i, parts.Count) - 1)
			call(parts[i], message);
	}

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		ForEach(static (part, _) => part.OnMatchStart());
	}

	public override void OnClose()
	{
		base.OnClose();
		ForEach(static (part, _) => part.OnMatchEnd());
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		ForEach(static (part, received) => part.ReciveMessage(received!), message);
	}
}
