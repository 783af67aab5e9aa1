using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Today's tasks and their rewards.</summary>
public sealed class DailyTaskManager : Singleton<DailyTaskManager>, IGameMessageReceiver
{
	public void ReciveMessage(IMessage message)
	{
	}
}
