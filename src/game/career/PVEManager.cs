using Google.Protobuf;

namespace ZT4.Client;

/// <summary>Hands career messages to the career server and to the levels.</summary>
public sealed partial class PVEManager : Singleton<PVEManager>, IGameMessageReceiver
{
	/// <summary>The first career levels are explained step by step.</summary>
	public bool IsInPVEGuide() => false;

	public void ReciveMessage(IMessage message)
	{
	}
}
