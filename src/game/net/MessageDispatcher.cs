using Base;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The one bus: every message that a server sends or the game raises itself reaches every receiver in the order of
/// <see cref="Managers"/>. A message raised while another is being handled passes through all receivers first.
/// </summary>
public sealed class MessageDispatcher : Singleton<MessageDispatcher>
{
	readonly Lock access = new();
	List<IMessage> messages = [];

	/// <summary>Delivers at once.</summary>
	public void DispatchMessage(IMessage message) => DispathchMessageInner(message);

	public void DispathchMessageInner(IMessage message)
	{
		foreach (var receiver in Managers.Receivers)
			try
			{
				receiver(message);
			}
			catch (Exception e)
			{
				Fault.Report(e, $"A receiver of {message.OpCode()}");
			}
	}

	/// <summary>Keeps the message for the next logic frame; any thread may call this.</summary>
	public void DispatchAsyncMessage(IMessage message)
	{
		lock (access)
			messages.Add(message);
	}

	/// <summary>Delivers what was kept. What is posted meanwhile waits for the next time.</summary>
	public void UpdateMessageQueue()
	{
		List<IMessage> taken;
		lock (access)
		{
			if (messages.Count == 0)
				return;

			taken = messages;
			messages = [];
		}
		foreach (var message in taken)
			DispathchMessageInner(message);
	}
}
