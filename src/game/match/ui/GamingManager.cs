using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>What the score board keeps about raised stakes from one view of a match to the next.</summary>
public sealed class GamingManager : Singleton<GamingManager>, IGameMessageReceiver
{
	/// <summary>The pot: both fees, and what both agreed to add.</summary>
	public int coinCount { get; private set; }

	public void BeginPot(int fee) => coinCount = 2 * fee;

	/// <summary>Each of them adds as much, or takes it back.</summary>
	public void Raise(int more) => coinCount += 2 * more;

	public bool showRaiseBtn { get; private set; } = true;

	public void AllowRaise(bool allow) => showRaiseBtn = allow;

	public void ReciveMessage(IMessage message)
	{
		if (message.OpCode() is OPCODE_GAME.OpStartGame or OPCODE_GAME.OpYouWin or OPCODE_GAME.OpYouLost)
			AllowRaise(true);
	}
}
