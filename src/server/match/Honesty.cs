using Base;
using Google.Protobuf.Collections;

namespace Server;

/// <summary>
/// Remembers for some days where the reports of two people differed. One of them may lie, nobody knows who; but whoever differs with
/// many opponents whom others agree with meets robots only. So does a keeper whose clock goes slow while the ball flies.
/// </summary>
sealed class Honesty(World world)
{
	/// <summary>Seconds that a line may hold up a keeper's reports. Whose clock goes slower has more time to see the ball.</summary>
	const double Hold = 0.3;

	/// <summary>Opponents of each kind that are remembered of a player.</summary>
	const int Remembered = 20;

	readonly double share = world.Settings.Numbers("match", "suspicion")[0];
	readonly int opponents = (int)world.Settings.Numbers("match", "suspicion")[1];
	readonly double slowShare = world.Settings.Numbers("match", "suspicion")[2];
	readonly int days = (int)world.Settings.Numbers("match", "suspicion")[3];

	public void Note(Side shooter, Side keeper)
	{
		if (shooter.Report == null || keeper.Report == null)
			return;

		var differed = shooter.Report != keeper.Report;
		if (differed)
			Log.Warn($"Two games have seen two balls in kick {shooter.Kicks.Count + keeper.Kicks.Count}: {Seen(shooter)} for shooter {shooter.Id}, {Seen(keeper)} for keeper {keeper.Id}");
		Note(world.Players[shooter.Id].Matches, keeper.Id, differed, isSlow: false);
		Note(world.Players[keeper.Id].Matches, shooter.Id, differed, keeper.Behind > Hold);
	}

	static string Seen(Side side) => side.Report == true ? "a goal" : "no goal";

	void Note(MatchRecord record, uint opponent, bool differed, bool isSlow)
	{
		if (HasLapsed(record))
		{
			(record.JudgedSince, record.Judged, record.Disputed, record.Slow) = (world.Day, 0, 0, 0);
			record.Disputers.Clear();
			record.Agreers.Clear();
			record.SlowAgainst.Clear();
		}
		record.Judged++;
		Remember(differed ? record.Disputers : record.Agreers, opponent);
		record.Disputed += differed ? 1 : 0;
		if (!isSlow)
			return;

		record.Slow++;
		Remember(record.SlowAgainst, opponent);
	}

	static void Remember(RepeatedField<uint> some, uint opponent)
	{
		if (some.Contains(opponent))
			return;

		if (some.Count == Remembered)
			some.RemoveAt(0);
		some.Add(opponent);
	}

	/// <summary>Also when they began on a day that is still to come: the clock was wrong then.</summary>
	bool HasLapsed(MatchRecord record) => Math.Abs(world.Day - record.JudgedSince) >= days;

	public bool IsSuspicious(Player player) =>
		player.Matches is var record && !HasLapsed(record)
		&& (record.Disputed >= share * record.Judged && record.Disputers.Count(other => IsBelieved(other, player.Id)) >= opponents
			// Half of all balls are his to keep.
			|| record.Slow >= slowShare * record.Judged / 2 && record.SlowAgainst.Count >= opponents);

	/// <summary>More of his other opponents agree with him than not. Of somebody whom nobody else has met, nobody knows.</summary>
	bool IsBelieved(uint witness, uint accused) =>
		world.Players.Find(witness)?.Matches is { } record && !HasLapsed(record)
		&& record.Agreers.Count(other => other != accused) > record.Disputers.Count(other => other != accused);
}
