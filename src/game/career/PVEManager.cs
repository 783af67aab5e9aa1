using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Hands career messages to the career server and to the levels.</summary>
public sealed class PVEManager : Singleton<PVEManager>, IGameMessageReceiver
{
	public void ReciveMessage(IMessage message)
	{
	}
}
