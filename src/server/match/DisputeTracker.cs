using System.Net;
using Base;
using Google.Protobuf.Collections;

namespace Server;

/// <summary>
/// Finds players who may be cheating, because their clients often disagree with the opponent's client about whether a shot was a goal. For
/// some days, matchmaking only gives these players robots as opponents.
/// </summary>
sealed class DisputeTracker(World world)
{
	const int MaxRemembered = 60;

	/// <summary>
	/// How many opponents must have confirmed a player's reports about shots before the server trusts this player in a dispute with anyone.
	/// </summary>
	const int MinAgreers = 3;

	/// <summary>The network addresses of players whose clients have disagreed with an opponent's client about a shot.</summary>
	readonly Dictionary<uint, string> addresses = [];

	readonly int disputersForSuspicion = (int)world.Settings.Numbers("match", "suspicion")[0];
	readonly double minDisputerShare = world.Settings.Numbers("match", "suspicion")[1];
	readonly int memoryDays = (int)world.Settings.Numbers("match", "suspicion")[2];
	readonly int disputersForDoubt = world.Settings.Int("match", "doubt");

	/// <summary>Records whether the clients of both players agree about the result of a shot.</summary>
	/// <param name="verdict">
	/// The server's decision about whether the shot was a goal. A dispute only counts against the player whose client was wrong or, if the
	/// server couldn't decide (null), against both players
	/// </param>
	public void RecordShot(Side shooter, Side keeper, bool? verdict)
	{
		if (shooter.ReportedGoal == null || keeper.ReportedGoal == null)
			return;

		var isDisputed = shooter.ReportedGoal != keeper.ReportedGoal;
		if (isDisputed)
			Log.Warn($"The two clients disagree about shot {shooter.ShotResults.Count + keeper.ShotResults.Count + 1}: "
				+ $"{Describe(shooter.ReportedGoal)} for shooter {shooter.Id}, {Describe(keeper.ReportedGoal)} for keeper {keeper.Id}, "
				+ $"{(verdict == null ? "either" : Describe(verdict))} for the server");
		foreach (var (side, other) in new[] { (shooter, keeper), (keeper, shooter) })
		{
			if (isDisputed && world.Online.TryGetValue(other.Id, out var session))
				addresses[other.Id] = session.Address;
			RecordShot(world.Players[side.Id].Matches, other.Id, isDisputed && side.ReportedGoal != verdict);
		}
	}

	/// <summary>
	/// Returns a key that identifies the person behind an account, because one person may use several accounts. The key is the network
	/// address or, if the address is unknown or local, the player's id.
	/// </summary>
	string PersonKey(uint player) =>
		addresses.TryGetValue(player, out var address) && IPAddress.TryParse(address, out var known) && !IPAddress.IsLoopback(known)
			? address
			: $"{player}";

	static string Describe(bool? isGoal) => isGoal == true ? "a goal" : "no goal";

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
				AddIfNew(record.Agreers, opponent);
			return;
		}
		record.Agreers.Remove(opponent);
		AddIfNew(record.Disputers, opponent);
		if (HasDisputedWith(record, disputersForSuspicion))
			(record.IsLiar, record.JudgedSince) = (true, world.Day);
	}

	/// <summary>
	/// Whether a player may be cheating, because many credible opponents have disagreed with them about the results of shots. These
	/// opponents must also make up a large part of the player's recent opponents.
	/// </summary>
	/// <param name="minOpponents">The minimum number of opponents who have disagreed with the player</param>
	/// <param name="excluded">Id of an opponent who isn't counted, because the current dispute is with them; otherwise 0</param>
	bool HasDisputedWith(MatchRecord record, int minOpponents, uint excluded = 0)
	{
		var disputers = record.Disputers
			.Where(other => other != excluded && (world.Players.Find(other) is not { } player || IsCredible(player, record)))
			.DistinctBy(PersonKey).Count();
		return disputers >= minOpponents && disputers >= minDisputerShare * (record.Disputers.Count + record.Agreers.Count);
	}

	/// <summary>
	/// Whether the server trusts an opponent who disagrees with the accused player about a shot. The opponent's earlier reports must have
	/// been confirmed by as many players as the accused player's, up to a limit. Otherwise, cheaters could use new accounts to discredit
	/// honest players.
	/// </summary>
	bool IsCredible(Player opponent, MatchRecord accused) =>
		!IsSuspicious(opponent) && opponent.Matches.Agreers.Count >= Math.Min(MinAgreers, accused.Agreers.Count);

	/// <summary>
	/// Returns the player who is more likely to be right about a disputed shot, judging by their earlier disputes. Returns null if both
	/// players are equally credible.
	/// </summary>
	public Side? MoreCredible(Side one, Side other)
	{
		bool IsDoubtful(Side side, Side opponent) =>
			world.Players[side.Id].Matches is var record && !HasLapsed(record) && HasDisputedWith(record, disputersForDoubt, opponent.Id);

		return (IsDoubtful(one, other), IsDoubtful(other, one)) switch
		{
			(false, true) => one,
			(true, false) => other,
			_ => null,
		};
	}

	static void AddIfNew(RepeatedField<uint> opponents, uint opponent)
	{
		if (opponents.Contains(opponent))
			return;

		if (opponents.Count == MaxRemembered)
			opponents.RemoveAt(0);
		opponents.Add(opponent);
	}

	/// <summary>
	/// Whether a player's recorded disputes about shots are too old to count. Dates far in the future also count as too old, because the
	/// server's clock must have been wrong.
	/// </summary>
	bool HasLapsed(MatchRecord record) => Math.Abs(world.Day - record.JudgedSince) >= memoryDays;

	public bool IsSuspicious(Player player) => player.Matches.IsLiar && !HasLapsed(player.Matches);
}
