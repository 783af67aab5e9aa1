using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Connects the match to a robot opponent. It passes the local player's commands and the server's messages to the robot, and feeds the
/// robot's commands into the match as if they came from the network.
/// </summary>
public sealed class RobotServerAgent : Singleton<RobotServerAgent>, IServer, IFixedUpdate
{
	readonly VirtualClient opponent;
	readonly Queue<IMessage> robotMessages = [];

	public RobotServerAgent() => opponent = new(this);

	/// <summary>Passes the local player's shots and dives to the robot. All other messages are ignored.</summary>
	public void ReceiveMyMsg(IMessage message)
	{
		if (message is SyncShootingCmdMsg or SyncShootingCmdBackMsg or SyncGKeepingCmdMsg)
			opponent.ReciveMessage(message);
	}

	/// <summary>
	/// Translates a server message to the robot's point of view. For example, when the local player has to shoot, the robot becomes the
	/// keeper.
	/// </summary>
	public void ReceiveServerMsg(IMessage message)
	{
		switch (message)
		{
			case StartGameMsg or RoundFinishedMsg or ClientInnerMsg { Opcode: OPCODE_GAME.MsgBallShooted or OPCODE_GAME.MsgGotoFightView }:
				opponent.ReciveMessage(message);
				break;
			case StartShootingMsg start:
				opponent.SetRecordedSave(start.HaveRobotData ? start.OppRobotData : null);
				opponent.ReciveMessage(new StartKeepingMsg());
				break;
			case StartKeepingMsg start:
				opponent.SetRecordedShot(start.HaveRobotData ? start.OppRobotData : null);
				opponent.ReciveMessage(new StartShootingMsg());
				break;
			case YouWinMsg:
				opponent.ReciveMessage(new YouLoseMsg());
				break;
			case YouLoseMsg:
				opponent.ReciveMessage(new YouWinMsg());
				break;
		}
	}

	/// <summary>Queues a message from the robot for the next logic frame. After the match, only emojis are accepted.</summary>
	public void ReceiveOppMsg(IMessage message)
	{
		var isForMatch = message is SyncShootingCmdMsg or SyncShootingCmdBackMsg or SyncGKeepingCmdMsg or SyncMovingCmdMsg
			or UseSkillMsg or RoundFinishedMsg or YouWinMsg or YouLoseMsg;
		if (message is EmojiMsg || isForMatch && !Game.Instance.Session.IsOver)
			robotMessages.Enqueue(message);
	}

	/// <summary>Discards everything that the robot has planned, because the match is over.</summary>
	public void Reset()
	{
		robotMessages.Clear();
		opponent.Reset();
	}

	public void OnFixedUpdate()
	{
		while (robotMessages.TryDequeue(out var message))
			Connection.Instance.ForwardMessage(message);
		opponent.OnUpdate();
	}
}
