using Base;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Passes messages from the server and from the client itself to all managers. If a manager dispatches another message in response, the
/// remaining managers receive the new message first.
/// </summary>
public sealed class MessageDispatcher : Singleton<MessageDispatcher>
{
	readonly Lock access = new();
	List<IMessage> messages = [];

	/// <summary>Delivers a message immediately.</summary>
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

	/// <summary>Queues a message for all managers until the next logic frame. Can be called from any thread.</summary>
	public void DispatchAsyncMessage(IMessage message)
	{
		lock (access)
			messages.Add(message);
	}

	/// <summary>Delivers all queued messages to the managers.</summary>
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
