using Google.Protobuf;
using Zt4Proto;

namespace Tests;

public enum Tampering { TooLate, Never, Twice, OutOfOrder, False }

/// <summary>Stands between a player and its output, and deals with one kind of its messages in one way.</summary>
/// <param name="late">seconds by which a message is too late</param>
sealed class MessageTamperer(SimulatedPlayer player, Action<IMessage> output, Type kind, Tampering tampering, double late)
{
	/// <summary>What a message says that is not so. What has no entry has nothing to be untrue.</summary>
	static readonly Dictionary<Type, Action<IMessage>> falsify = new()
	{
		[typeof(ShootingResultMsg)] = static m => ((ShootingResultMsg)m).IsGoal = true,
		[typeof(KeepingResultMsg)] = static m => ((KeepingResultMsg)m).IsGoal = false,
		[typeof(ShooterProgressMsg)] = static m => ((ShooterProgressMsg)m).ReceiveTickTime = 99999,
		[typeof(SyncShootingCmdMsg)] = static m => ((SyncShootingCmdMsg)m).BallParams = new() { Speed = 1, Direction = { 8, 1, 0.5f } },
		[typeof(SyncGKeepingCmdMsg)] = static m => ((SyncGKeepingCmdMsg)m).FrameId = 0,
		[typeof(EmojiMsg)] = static m => ((EmojiMsg)m).UserId = 1,
		[typeof(RaiseResultMsg)] = static m => ((RaiseResultMsg)m).Succeeded = true,
	};

	/// <summary>As of a line that stands still, with all that came behind it.</summary>
	readonly Queue<IMessage> held = [];

	double until;
	IMessage? swapped;

	public void Send(IMessage message)
	{
		if (held.Count > 0)
			held.Enqueue(message);
		else if (swapped is { } before)
		{
			swapped = null;
			output(message);
			output(before);
		}
		else if (message.GetType() == kind)
			Tamper(message);
		else
			output(message);
	}

	void Tamper(IMessage message)
	{
		switch (tampering)
		{
			case Tampering.TooLate:
				held.Enqueue(message);
				until = player.Time + late;
				break;
			case Tampering.Twice:
				output(message);
				output(message);
				break;
			case Tampering.OutOfOrder:
				swapped = message;
				break;
			case Tampering.False when message is KeeperProgressMsg report:
				if (report.FrameId % 30 == 0)
					PretendStall(report.FrameId);
				break;
			case Tampering.False when message is SyncMovingCmdMsg step:
				step.NowKeeperPos.Y = player.BallSide;
				output(step);
				break;
			case Tampering.False:
				falsify.GetValueOrDefault(kind)?.Invoke(message);
				output(message);
				break;
		}
	}

	/// <summary>Says so often that his clock has stood still that nobody is told any more how far it is.</summary>
	void PretendStall(uint frame)
	{
		const uint Leap = 34;
		for (var i = 0; i < 35; i++)
			output(new KeeperProgressMsg { FrameId = 1 });
		for (var at = Leap; at < frame + Leap; at += Leap)
			output(new KeeperProgressMsg { FrameId = Math.Min(frame, at) });
	}

	/// <summary>A tenth of a second.</summary>
	public void Update()
	{
		if (player.Time >= until)
			while (held.TryDequeue(out var message))
				output(message);
		// Also when nobody has asked for it.
		if (tampering == Tampering.OutOfOrder && (int)Math.Round(player.Time * 10) % 10 == 0)
			output((IMessage)Activator.CreateInstance(kind)!);
	}
}
