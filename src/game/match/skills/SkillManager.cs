using Google.Protobuf;

namespace ZT4.Client;

/// <summary>The skills there are, those that the player owns, and those at work in the round.</summary>
public sealed class SkillManager : Singleton<SkillManager>, IGameMessageReceiver
{
	public void ReciveMessage(IMessage message)
	{
	}
}
