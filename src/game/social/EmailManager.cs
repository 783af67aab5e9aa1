using Google.Protobuf;

namespace ZT4.Client;

/// <summary>The player's mails.</summary>
public sealed class EmailManager : Singleton<EmailManager>, IGameMessageReceiver
{
	public void ReciveMessage(IMessage message)
	{
	}
}
