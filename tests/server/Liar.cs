using Google.Protobuf;
using Zt4Proto;

namespace Tests;

public enum Lie { TooLate, Never, Twice, OutOfOrder, Untrue }

/// <summary>Stands between a game and its link, and deals with one kind of its messages in one way.</summary>
/// <param name="late">seconds by which a message is too late</param>
sealed class Liar(WireGame game, Action<IMessage> link, Type kind, Lie lie, double late)
{
	/// <summary>What a message says that is not so. What has no entry has nothing to be untrue.</summary>
	static readonly Dictionary<Type, Action<IMessage>> untruths = new()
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

	public void Say(IMessage message)
	{
		if (held.Count > 0)
			held.Enqueue(message);
		else if (swapped is { } before)
		{
			swapped = null;
			link(message);
			link(before);
		}
		else if (message.GetType() == kind)
			Spoil(message);
		else
			link(message);
	}

	void Spoil(IMessage message)
	{
		switch (lie)
		{
			case Lie.TooLate:
				held.Enqueue(message);
				until = game.Time + late;
				break;
			case Lie.Twice:
				link(message);
				link(message);
				break;
			case Lie.OutOfOrder:
				swapped = message;
				break;
			case Lie.Untrue when message is KeeperProgressMsg report:
				if (report.FrameId % 30 == 0)
					StandStill(report.FrameId);
				break;
			case Lie.Untrue when message is SyncMovingCmdMsg step:
				step.NowKeeperPos.Y = game.BallSide;
				link(step);
				break;
			case Lie.Untrue:
				untruths.GetValueOrDefault(kind)?.Invoke(message);
				link(message);
				break;
		}
	}

	/// <summary>Says so often that his clock has stood still that nobody is told any more how far it is.</summary>
	void StandStill(uint frame)
	{
		const uint Leap = 34;
		for (var i = 0; i < 35; i++)
			link(new KeeperProgressMsg { FrameId = 1 });
		for (var at = Leap; at < frame + Leap; at += Leap)
			link(new KeeperProgressMsg { FrameId = Math.Min(frame, at) });
	}

	/// <summary>A tenth of a second.</summary>
	public void Move()
	{
		if (game.Time >= until)
			while (held.TryDequeue(out var message))
				link(message);
		// Also when nobody has asked for it.
		if (lie == Lie.OutOfOrder && (int)Math.Round(game.Time * 10) % 10 == 0)
			link((IMessage)Activator.CreateInstance(kind)!);
	}
}
