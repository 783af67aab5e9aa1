using Google.Protobuf;
using Server;
using Zt4Proto;

namespace Tests;

/// <summary>
/// Simulates modified clients that delay, drop, repeat, swap or falsify messages. Their opponent must win as usual, wait no longer than the
/// settings allow and not be recorded as having disputes.
/// </summary>
public sealed class TamperingTests : IDisposable
{
	/// <summary>
	/// How long messages are delayed, in seconds. About as long as the server waits for a client to report the result of a shot.
	/// </summary>
	const int Late = 20;

	/// <summary>The maximum delay that a keeper can cause, and the maximum duration of a match with four shots, in seconds.</summary>
	const double LongestWait = 62, LongestMatch = 330;

	enum Cheater
	{
		/// <summary>A cheater who only tampers with the given messages, and who already had disputes with two players.</summary>
		Tampers,

		/// <summary>A cheater who also reports every shot as a success for themselves.</summary>
		AlsoReportsFalseResults,

		/// <summary>A cheater who reports false results but had no disputes before. The match may then end without a winner.</summary>
		NotYetSuspicious,
	}

	readonly ServerUnderTest server = new();
	int people;

	public void Dispose() => server.Dispose();

	/// <summary>All message types that clients can send during a match.</summary>
	static readonly Type[] messages = [.. typeof(World).Assembly.GetTypes().Where(static type => !type.IsAbstract)
		.Select(TakenByMatch).OfType<Type>().Append(typeof(PlayerIntroFinishedMsg)).OrderBy(static type => type.Name)];

	static Type? TakenByMatch(Type handler)
	{
		for (var type = handler.BaseType; type != null; type = type.BaseType)
			if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(MatchHandler<>))
				return type.GenericTypeArguments[0];
		return null;
	}

	[Theory]
	[InlineData(Tampering.TooLate)]
	[InlineData(Tampering.Never)]
	[InlineData(Tampering.Twice)]
	[InlineData(Tampering.OutOfOrder)]
	[InlineData(Tampering.False)]
	public void Cheaters_gain_no_advantage_by_tampering_with_messages(Tampering tampering) =>
		Nothing.In([.. from message in messages from tamperer in Enum.GetValues<Cheater>()
			from fault in Play(tamperer, (message, tampering, Late)) select fault]);

	[Fact]
	public void Cheaters_gain_no_advantage_by_combining_different_kinds_of_message_tampering()
	{
		Random random = new(RandomSeed.Seed);
		Nothing.In([.. Enumerable.Range(0, 300).SelectMany(i => Play((Cheater)(i % 3), Any(), Any()))]);

		(Type, Tampering, int) Any() => (messages[random.Next(messages.Length)], (Tampering)random.Next(5), random.Next(1, 60));
	}

	/// <summary>Plays one match between an honest player and a cheater.</summary>
	/// <returns>What went wrong for the honest player</returns>
	List<string> Play(Cheater cheater, params (Type Message, Tampering Tampering, int Late)[] changes)
	{
		SimulatedPlayer honest = Enter(isGood: true), other = Enter(isGood: false);
		if (cheater != Cheater.NotYetSuspicious)
			server.Change(other.Client, player =>
			{
				player.Matches.JudgedSince = server.Host.World.Day;
				player.Matches.Disputers.Add([1, 2]);
			});
		List<MessageTamperer> tamperers = [];
		foreach (var (message, tampering, late) in changes)
		{
			tamperers.Add(new(other, other.Output, message, tampering, late));
			other.Output = tamperers[^1].Send;
		}
		if (cheater != Cheater.Tampers)
			other.Output = ReportFalseResults(other.Output);

		while (honest.EndMessage == null && honest.Time < 2 * LongestMatch)
		{
			server.Clock.Advance(0.1);
			honest.Update();
			other.Update();
			tamperers.ForEach(static tamperer => tamperer.Update());
		}
		honest.Client.Pipe.Dispose();
		other.Client.Pipe.Dispose();
		server.Step();
		var cause = $"{cheater}: {string.Join(", ", changes.Select(static l => $"{l.Message.Name} {l.Tampering} ({l.Late} s)"))}";
		return [.. Faults(honest, other, isKnown: cheater != Cheater.NotYetSuspicious).Select(fault => $"{cause}: {fault}")];
	}

	static Action<IMessage> ReportFalseResults(Action<IMessage> output) => message =>
	{
		if (message is ShootingResultMsg shot)
			shot.IsGoal = true;
		else if (message is KeepingResultMsg save)
			save.IsGoal = false;
		output(message);
	};

	IEnumerable<string> Faults(SimulatedPlayer honest, SimulatedPlayer other, bool isKnown)
	{
		// If the cheater disrupts the match before the first shot, they lose it, but the honest player doesn't win anything.
		var hasLost = server.Host.World.Players[other.Client.Id].Matches is { Played: 1, Won: 0 };
		var canHaveNoWinner = !isKnown || hasLost && honest.Results.Count == 0;
		if (honest.EndMessage != nameof(YouWinMsg) && !(canHaveNoWinner && honest.EndMessage == nameof(OppCancelGame)))
			yield return $"{honest.EndMessage ?? "no result"} after {honest.Results.Count} shots";
		if (honest.MiscountedShots > 0)
			yield return $"{honest.MiscountedShots} shots were not counted as the honest player saw them";
		if (honest.LongestWait > LongestWait)
			yield return $"the honest player waited {honest.LongestWait:0} s";
		if (honest.Time > LongestMatch)
			yield return $"the match took {honest.Time:0} s";
		if (isKnown && server.Host.World.Players[honest.Client.Id].Matches.Disputers.Count > 0)
			yield return "the honest player is recorded as having disputes";
	}

	SimulatedPlayer Enter(bool isGood)
	{
		server.Network.ClientAddress = $"203.0.{++people / 200}.{people % 200}";
		var client = server.Register($"Eva{people}");
		client.Send(new HandleStadiumsMsg { StadiumId = 1 });
		server.Step();
		client.DiscardMessages();
		client.Send(new ChallengeMsg());
		return new(client, isGood);
	}
}
