using Zt4Proto;

namespace Server;

/// <summary>Rounds that people have played on still days. Now and then a robot of their strength repeats one against somebody else.</summary>
sealed class Recordings(World world)
{
	/// <summary>Of each kick spot and role; the oldest goes first.</summary>
	const int MaxPerSpot = 30;

	/// <summary>Bytes of a round. The message that opens the next one has to hold it, or that never begins.</summary>
	const int MaxBytes = 8192;

	/// <summary>By which part of the strength the robot may differ.</summary>
	const float MaxStrengthDifference = 0.15f;

	sealed record Recording(uint Player, int Strength, RoundData Round);

	readonly double share = world.Settings.Number("match", "recorded_rounds");
	readonly Dictionary<(int Spot, bool IsKeeper), List<Recording>> kept = [];

	static int Strength(Side side) => side.Card.Attributes?.MainTotal() ?? 0;

	/// <summary>Takes over what a side has done in a round that is settled.</summary>
	public void Add(Side side, int spot, bool isKeeper)
	{
		if (side.IsRobot || (isKeeper ? side.Round.MoveSteps.Count == 0 : side.Round.ShootingParas == null) || side.Round.CalculateSize() > MaxBytes)
			return;

		if (!kept.TryGetValue((spot, isKeeper), out var rounds))
			kept[(spot, isKeeper)] = rounds = [];
		if (rounds.Count == MaxPerSpot)
			rounds.RemoveAt(0);
		(side.Round.IsKeeper, side.Round.KickSpot) = (isKeeper, (uint)spot);
		rounds.Add(new(side.Id, Strength(side), side.Round));
	}

	/// <summary>Mostly null: then the robot thinks for itself.</summary>
	public RoundData? Find(Side robot, Side person, int spot, bool isKeeper)
	{
		if (!robot.IsRobot || !kept.TryGetValue((spot, isKeeper), out var rounds) || world.Random.NextDouble() >= share)
			return null;

		Recording[] fitting = [.. rounds.Where(r => r.Player != person.Id && Math.Abs(r.Strength - Strength(robot)) <= MaxStrengthDifference * Strength(robot))];
		return fitting.Length > 0 ? PerformedBy(robot, fitting[world.Random.Next(fitting.Length)].Round) : null;
	}

	static RoundData PerformedBy(Side robot, RoundData round)
	{
		round = round.Clone();
		foreach (var skill in round.ShooteruseSkillMsgs.Concat(round.KeeperuseSkillMsgs))
			skill.PlayerId = (int)robot.Id;
		foreach (var emotion in round.UseEmojis)
			emotion.UserId = robot.Id;
		return round;
	}
}
