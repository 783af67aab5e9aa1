using Google.Protobuf;

namespace ZT4.Client;

/// <summary>The skills there are, those that the player owns, and those at work in the round.</summary>
public sealed partial class SkillManager : Singleton<SkillManager>, IGameMessageReceiver, IFixedUpdate
{
	public void ReciveMessage(IMessage message)
	{
		// What is at work hears everything first, also what ends it.
		for (var i = 0; i < _currentSkills.Count; i++)
			_currentSkills[i].ReciveMessage(message);
		HandleServerMessage(message);
		HandleMatchMessage(message);
	}
}
