using Base;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The one bus: every message that a server sends or the game raises itself reaches every receiver, always in the same
/// order. A message raised while another is being handled passes through all receivers first.
/// </summary>
public sealed class MessageDispatcher : Singleton<MessageDispatcher>
{
	/// <summary>A receiver sees a message after everyone above it has handled it.</summary>
	static readonly Action<IMessage>[] receivers =
	[
		static m => Time.ReciveMessage(m),
		static m => Connection.Instance.ReciveMessage(m),
		static m => EntityManager.Instance.ReciveMessage(m),
		static m => CameraManager.Instance?.ReciveMessage(m),
		static m => DataCenter.Instance.ReciveMessage(m),
		static m => SkillManager.Instance.ReciveMessage(m),
		static m => StadiumManager.Instance.ReciveMessage(m),
		static m => PlayerLevelManager.Instance.ReciveMessage(m),
		static m => AdsManager.Instance.ReciveMessage(m),
		static m => EquipManager.Instance.ReciveMessage(m),
		static m => EmailManager.Instance.ReciveMessage(m),
		static m => StoreManager.Instance.ReciveMessage(m),
		static m => PayManager.Instance.ReciveMessage(m),
		static m => DailyTaskManager.Instance.ReciveMessage(m),
		static m => IapPackManager.Instance.ReciveMessage(m),
		static m => PVEManager.Instance.ReciveMessage(m),
		static m => ChatManager.Instance.ReciveMessage(m),
		static m => ActivityManager.Instance.ReciveMessage(m),
		static m => ViewManager.Instance.DispatchMsg(m),
		static m => ChestManager.Instance.ReciveMessage(m),
		static m => SimpleLog.Instance.ReciveMessage(m),
		static m => SpectatorManager.Instance.ReciveMessage(m),
		static m => LotteryManager.Instance.ReciveMessage(m),
		static m => GamingManager.Instance.ReciveMessage(m),
		static m => GameSceneManager.Instance.ReciveMessage(m),
		static m => Back3DCamera.inst?.ReciveMessage(m),
	];

	readonly Lock access = new();
	List<IMessage> messages = [];

	/// <summary>Delivers at once.</summary>
	public void DispatchMessage(IMessage message) => DispathchMessageInner(message);

	public void DispathchMessageInner(IMessage message)
	{
		foreach (var receiver in receivers)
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
