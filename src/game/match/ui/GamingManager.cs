using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>What the score board keeps about raised stakes from one view of a match to the next.</summary>
public sealed class GamingManager : Singleton<GamingManager>, IGameMessageReceiver
{
	/// <summary>The pot: both fees, and what both agreed to add.</summary>
	public int coinCount;

	public bool showRaiseBtn = true;

	/// <summary>The opponent raised and waits for an answer.</summary>
	public bool showFlashBtn;

	public void ReciveMessage(IMessage message)
	{
		if (message.OpCode() is OPCODE_GAME.OpStartGame or OPCODE_GAME.OpYouWin or OPCODE_GAME.OpYouLost)
			(showRaiseBtn, showFlashBtn) = (true, false);
	}
}
