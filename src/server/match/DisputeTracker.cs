using System.Net;
using Base;
using Google.Protobuf.Collections;

namespace Server;

/// <summary>
/// Remembers for some days with whom a player has differed about a ball. Whoever does so with many people meets robots only: else he
/// could talk his way out of every match that he is about to lose.
/// </summary>
sealed class DisputeTracker(World world)
{
	/// <summary>Opponents of each kind that are remembered of a player.</summary>
	const int MaxRemembered = 60;

	/// <summary>Since the server began: where the players were who have told differently of a ball.</summary>
	readonly Dictionary<uint, string> addresses = [];

	readonly int suspiciousFrom = (int)world.Settings.Numbers("match", "suspicion")[0];
	readonly double share = world.Settings.Numbers("match", "suspicion")[1];
	readonly int days = (int)world.Settings.Numbers("match", "suspicion")[2];
	readonly int doubtfulFrom = world.Settings.Int("match", "doubt");

	/// <param name="verdict">how the ball went; then only who says otherwise has differed. Null where nobody knows.</param>
	public void RecordShot(Side shooter, Side keeper, bool? verdict)
	{
		if (shooter.Report == null || keeper.Report == null)
			return;

		var differ = shooter.Report != keeper.Report;
		if (differ)
			Log.Warn($"The two clients disagree about shot {shooter.Kicks.Count + keeper.Kicks.Count + 1}: {Seen(shooter.Report)} for shooter {shooter.Id}, {Seen(keeper.Report)} for keeper {keeper.Id}, {(verdict == null ? "either" : Seen(verdict))} for the server");
		foreach (var (side, other) in new[] { (shooter, keeper), (keeper, shooter) })
		{
			if (differ && world.Online.TryGetValue(other.Id, out var session))
				addresses[other.Id] = session.Address;
			RecordShot(world.Players[side.Id].Matches, other.Id, differ && side.Report != verdict);
		}
	}

	/// <summary>Several accounts at one address may be one person. Of those on the server's own machine nothing is known.</summary>
	string PersonKey(uint player) => addresses.TryGetValue(player, out var address) && IPAddress.TryParse(address, out var known) && !IPAddress.IsLoopback(known) ? address : $"{player}";

	static string Seen(bool? isGoal) => isGoal == true ? "a goal" : "no goal";

	void RecordShot(MatchRecord record, uint opponent, bool differed)
	{
		if (HasLapsed(record))
		{
			(record.JudgedSince, record.IsLiar) = (world.Day, false);
			record.Disputers.Clear();
			record.Agreers.Clear();
		}
		if (!differed)
		{
			if (!record.Disputers.Contains(opponent))
				Remember(record.Agreers, opponent);
			return;
		}
		record.Agreers.Remove(opponent);
		Remember(record.Disputers, opponent);
		if (HasDisputedWith(record, suspiciousFrom))
			(record.IsLiar, record.JudgedSince) = (true, world.Day);
	}

	/// <summary>With so many people, and with no small share of all whom he has met.</summary>
	/// <param name="except">who does not count</param>
	bool HasDisputedWith(MatchRecord record, int with, uint except = 0)
	{
		// Whoever was found out before has differed with everybody: that says nothing about those whom he met.
		var disputers = record.Disputers.Where(other => other != except && (world.Players.Find(other) is not { } player || !IsSuspicious(player))).DistinctBy(PersonKey).Count();
		return disputers >= with && disputers >= share * (record.Disputers.Count + record.Agreers.Count);
	}

	/// <summary>Of two who differ the one who has not done so with several others; null if that says nothing.</summary>
	public Side? MoreCredible(Side one, Side other)
	{
		bool IsDoubtful(Side side, Side opponent) => world.Players[side.Id].Matches is var record && !HasLapsed(record) && HasDisputedWith(record, doubtfulFrom, opponent.Id);

		return (IsDoubtful(one, other), IsDoubtful(other, one)) switch
		{
			(false, true) => one,
			(true, false) => other,
			_ => null,
		};
	}

	static void Remember(RepeatedField<uint> some, uint opponent)
	{
		if (some.Contains(opponent))
			return;

		if (some.Count == MaxRemembered)
			some.RemoveAt(0);
		some.Add(opponent);
	}

	/// <summary>Also when they began on a day that is still to come: the clock was wrong then.</summary>
	bool HasLapsed(MatchRecord record) => Math.Abs(world.Day - record.JudgedSince) >= days;

	public bool IsSuspicious(Player player) => player.Matches.IsLiar && !HasLapsed(player.Matches);
}
