using Google.Protobuf;

namespace ZT4.Client;

/// <summary>
/// Manages all skills: their tables, the skills that the local player owns, and the skills that are active in the current round.
/// </summary>
public sealed partial class SkillManager : Singleton<SkillManager>, IGameMessageReceiver, IFixedUpdate
{
	public void ReciveMessage(IMessage message)
	{
		// Pass every message to the active skills first, even a message that ends them.
		for (var i = 0; i < _currentSkills.Count; i++)
			_currentSkills[i].ReciveMessage(message);
		HandleServerMessage(message);
		HandleMatchMessage(message);
	}
}
