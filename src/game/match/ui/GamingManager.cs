using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Stores the pot (the coins that the winner gets) and the state of the "raise" button, because the scoreboard can close during a match.
/// </summary>
public sealed class GamingManager : Singleton<GamingManager>, IGameMessageReceiver
{
	/// <summary>The number of coins in the pot: both entry fees and all raises.</summary>
	public int coinCount { get; private set; }

	public void BeginPot(int fee) => coinCount = 2 * fee;

	/// <summary>Adds a raise from both players to the pot.</summary>
	public void Raise(int more) => coinCount += 2 * more;

	public bool showRaiseBtn { get; private set; } = true;

	public void AllowRaise(bool allow) => showRaiseBtn = allow;

	public void ReciveMessage(IMessage message)
	{
		if (message.OpCode() is OPCODE_GAME.OpStartGame or OPCODE_GAME.OpYouWin or OPCODE_GAME.OpYouLost)
			AllowRaise(true);
	}
}
