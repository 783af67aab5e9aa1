using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Tells worn things that move by themselves when their view opens and closes, and what it hears.</summary>
public sealed class VC_PartProxy : ViewComponetBase
{
	static void ForEach(Action<PartBase> call)
	{
		foreach (var part in EquipManager.Instance.parts.ToArray().Reverse())
			call(part);
	}

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		ForEach(static part => part.OnMatchStart());
	}

	public override void OnClose()
	{
		base.OnClose();
		ForEach(static part => part.OnMatchEnd());
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		ForEach(part => part.ReciveMessage(message));
	}
}
