using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Stands between the match and a robot opponent: shows it my commands, and the server's messages from its own side.
/// Its answers come in through the link, like those of a player far away.
/// </summary>
public sealed class RobotServerAgent : Singleton<RobotServerAgent>, IServer, IFixedUpdate
{
	readonly VirtualClient opponent;
	readonly Queue<IMessage> myMsgs = [];

	public RobotServerAgent() => opponent = new(this);

	/// <summary>What I send: the robot hears of shots and dives only.</summary>
	public void ReceiveMyMsg(IMessage message)
	{
		if (message is SyncShootingCmdMsg or SyncShootingCmdBackMsg or SyncGKeepingCmdMsg)
			opponent.ReciveMessage(message);
	}

	/// <summary>What the match hears: where I shoot the robot keeps, and my victory is its defeat.</summary>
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

	/// <summary>What the robot answers. It may play, but not settle rounds by its own report. Once the match is over it only has a word about it.</summary>
	public void ReceiveOppMsg(IMessage message)
	{
		if (message is EmojiMsg || !Game.Instance.Session.IsOver && message is SyncShootingCmdMsg or SyncShootingCmdBackMsg or SyncGKeepingCmdMsg or SyncMovingCmdMsg
			or UseSkillMsg or RoundFinishedMsg or YouWinMsg or YouLoseMsg)
			myMsgs.Enqueue(message);
	}

	/// <summary>The match is over: nothing that the robot was about to do comes any more.</summary>
	public void Reset()
	{
		myMsgs.Clear();
		opponent.Reset();
	}

	public void OnFixedUpdate()
	{
		while (myMsgs.TryDequeue(out var message))
			Connection.Instance.ForwardMessage(message);
		opponent.OnUpdate();
	}
}
