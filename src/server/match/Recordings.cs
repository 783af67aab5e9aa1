using Zt4Proto;

namespace Server;

/// <summary>Records how people play rounds, so that robots can replay them against other players.</summary>
sealed class Recordings(World world)
{
	const int MaxPerSpot = 30;

	/// <summary>
	/// The maximum size of a recorded round, in bytes. The recording must fit into the message that starts a round against a robot.
	/// </summary>
	const int MaxBytes = 8192;

	/// <summary>
	/// The maximum difference in strength between a robot and the player whose recorded round it replays, as a fraction of the robot's
	/// strength.
	/// </summary>
	const float MaxStrengthDifference = 0.15f;

	sealed record Recording(uint Player, int Strength, RoundData Round);

	readonly double replayProbability = world.Settings.Number("match", "recorded_rounds");
	readonly Dictionary<(int Spot, bool IsKeeper), List<Recording>> recordings = [];

	static int Strength(Side side) => side.Profile.Attributes?.MainTotal() ?? 0;

	/// <summary>Stores what a player has done in a finished round.</summary>
	public void Add(Side side, int spot, bool isKeeper)
	{
		var recording = side.Recording;
		var isEmpty = isKeeper ? recording.MoveSteps.Count == 0 : recording.ShootingParas == null;
		if (side.IsRobot || isEmpty || recording.CalculateSize() > MaxBytes)
			return;

		if (!recordings.TryGetValue((spot, isKeeper), out var rounds))
			recordings[(spot, isKeeper)] = rounds = [];
		if (rounds.Count == MaxPerSpot)
			rounds.RemoveAt(0);
		(recording.IsKeeper, recording.KickSpot) = (isKeeper, (uint)spot);
		rounds.Add(new(side.Id, Strength(side), recording));
	}

	/// <summary>Returns a recorded round that a robot can replay, or null if the robot should decide for itself.</summary>
	public RoundData? Find(Side robot, Side person, int spot, bool isKeeper)
	{
		if (!robot.IsRobot || !recordings.TryGetValue((spot, isKeeper), out var rounds) || world.Random.NextDouble() >= replayProbability)
			return null;

		var maxDifference = MaxStrengthDifference * Strength(robot);
		Recording[] suitableRecordings =
			[.. rounds.Where(r => r.Player != person.Id && Math.Abs(r.Strength - Strength(robot)) <= maxDifference)];
		return suitableRecordings.Length > 0
			? PerformedBy(robot, suitableRecordings[world.Random.Next(suitableRecordings.Length)].Round)
			: null;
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
