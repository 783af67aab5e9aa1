using Google.Protobuf;
using Zt4Proto;

namespace Tests;

public enum Tampering { TooLate, Never, Twice, OutOfOrder, Falsified }

/// <summary>Changes how messages of one type are sent from a simulated client to the server.</summary>
/// <param name="delay">How long messages are delayed, in seconds</param>
sealed class MessageTamperer(SimulatedPlayer player, Action<IMessage> output, Type messageType, Tampering tampering, double delay)
{
	/// <summary>
	/// For each message type, a function that makes the content of a message wrong. Progress reports and keeper movements are falsified
	/// separately.
	/// </summary>
	static readonly Dictionary<Type, Action<IMessage>> falsifiers = new()
	{
		[typeof(ShootingResultMsg)] = static m => ((ShootingResultMsg)m).IsGoal = true,
		[typeof(KeepingResultMsg)] = static m => ((KeepingResultMsg)m).IsGoal = false,
		[typeof(ShooterProgressMsg)] = static m => ((ShooterProgressMsg)m).ReceiveTickTime = 99999,
		[typeof(SyncShootingCmdMsg)] = static m => ((SyncShootingCmdMsg)m).BallParams = new() { Speed = 1, Direction = { 8, 1, 0.5f } },
		[typeof(SyncGKeepingCmdMsg)] = static m => ((SyncGKeepingCmdMsg)m).FrameId = 0,
		[typeof(EmojiMsg)] = static m => ((EmojiMsg)m).UserId = 1,
		[typeof(RaiseResultMsg)] = static m => ((RaiseResultMsg)m).Succeeded = true,
	};

	/// <summary>Delayed messages, and all messages that were sent after them.</summary>
	readonly Queue<IMessage> delayedMessages = [];

	double deliveryTime;
	IMessage? postponedMessage;

	public void Send(IMessage message)
	{
		if (delayedMessages.Count > 0)
			delayedMessages.Enqueue(message);
		else if (postponedMessage is { } earlierMessage)
		{
			postponedMessage = null;
			output(message);
			output(earlierMessage);
		}
		else if (message.GetType() == messageType)
			Tamper(message);
		else
			output(message);
	}

	void Tamper(IMessage message)
	{
		switch (tampering)
		{
			case Tampering.TooLate:
				delayedMessages.Enqueue(message);
				deliveryTime = player.Time + delay;
				break;
			case Tampering.Twice:
				output(message);
				output(message);
				break;
			case Tampering.OutOfOrder:
				postponedMessage = message;
				break;
			case Tampering.Falsified when message is KeeperProgressMsg report:
				if (report.FrameId % 30 == 0)
					PretendStall(report.FrameId);
				break;
			case Tampering.Falsified when message is SyncMovingCmdMsg step:
				step.NowKeeperPos.Y = player.BallLateralPosition;
				output(step);
				break;
			case Tampering.Falsified:
				falsifiers.GetValueOrDefault(messageType)?.Invoke(message);
				output(message);
				break;
		}
	}

	/// <summary>
	/// Floods the server with false reports that the keeper's match clock has stopped, so that real progress isn't forwarded any more.
	/// </summary>
	void PretendStall(uint frame)
	{
		const uint FramesPerReport = 34;
		for (var i = 0; i < 35; i++)
			output(new KeeperProgressMsg { FrameId = 1 });
		for (var reportedFrame = FramesPerReport; reportedFrame < frame + FramesPerReport; reportedFrame += FramesPerReport)
			output(new KeeperProgressMsg { FrameId = Math.Min(frame, reportedFrame) });
	}

	/// <summary>Called every tenth of a second.</summary>
	public void Update()
	{
		if (player.Time >= deliveryTime)
			while (delayedMessages.TryDequeue(out var message))
				output(message);
		// The cheater also sends this type of message once per second without any reason.
		if (tampering == Tampering.OutOfOrder && (int)Math.Round(player.Time * 10) % 10 == 0)
			output((IMessage)Activator.CreateInstance(messageType)!);
	}
}
