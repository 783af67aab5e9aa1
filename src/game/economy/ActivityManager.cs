using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Events that run for a time, such as the winning streak.</summary>
public sealed class ActivityManager : Singleton<ActivityManager>, IGameMessageReceiver
{
	public void ReciveMessage(IMessage message)
	{
	}
}
