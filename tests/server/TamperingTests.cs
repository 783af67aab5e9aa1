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
	const int MessageDelay = 20;

	/// <summary>The maximum delay that a keeper can cause, and the maximum duration of a match with four shots, in seconds.</summary>
	const double MaxWait = 62, MaxMatchTime = 330;

	enum CheaterType
	{
		/// <summary>A cheater who only tampers with the given messages, and who already had disputes with two players.</summary>
		OnlyTampers,

		/// <summary>A cheater who also reports every shot as a success for themselves.</summary>
		AlsoReportsFalseResults,

		/// <summary>A cheater who reports false results but had no disputes before. The match may then end without a winner.</summary>
		NotYetSuspicious,
	}

	readonly ServerUnderTest server = new();
	int playerCount;

	public void Dispose() => server.Dispose();

	/// <summary>All message types that clients can send during a match.</summary>
	static readonly Type[] messageTypes = [.. typeof(World).Assembly.GetTypes().Where(static type => !type.IsAbstract)
		.Select(HandledMessageType).OfType<Type>().Append(typeof(PlayerIntroFinishedMsg)).OrderBy(static type => type.Name)];

	static Type? HandledMessageType(Type handler)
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
	[InlineData(Tampering.Falsified)]
	public void Cheaters_gain_no_advantage_by_tampering_with_messages(Tampering tampering) =>
		Nothing.In([.. from message in messageTypes from cheaterType in Enum.GetValues<CheaterType>()
			from fault in PlayMatch(cheaterType, (message, tampering, MessageDelay)) select fault]);

	[Fact]
	public void Cheaters_gain_no_advantage_by_combining_different_kinds_of_message_tampering()
	{
		Random random = new(RandomSeed.Seed);
		Nothing.In([.. Enumerable.Range(0, 300).SelectMany(i => PlayMatch((CheaterType)(i % 3), AnyTampering(), AnyTampering()))]);

		(Type, Tampering, int) AnyTampering() =>
			(messageTypes[random.Next(messageTypes.Length)], (Tampering)random.Next(5), random.Next(1, 60));
	}

	/// <summary>Plays one match between an honest player and a cheater.</summary>
	/// <returns>What went wrong for the honest player</returns>
	List<string> PlayMatch(CheaterType cheaterType, params (Type Message, Tampering Tampering, int Delay)[] changes)
	{
		SimulatedPlayer honest = AddPlayer(isSkilled: true), cheater = AddPlayer(isSkilled: false);
		if (cheaterType != CheaterType.NotYetSuspicious)
			server.Change(cheater.Client, player =>
			{
				player.Matches.JudgedSince = server.Host.World.Day;
				player.Matches.Disputers.Add([1, 2]);
			});
		List<MessageTamperer> tamperers = [];
		foreach (var (message, tampering, delay) in changes)
		{
			tamperers.Add(new(cheater, cheater.Output, message, tampering, delay));
			cheater.Output = tamperers[^1].Send;
		}
		if (cheaterType != CheaterType.OnlyTampers)
			cheater.Output = ReportFalseResults(cheater.Output);

		while (honest.EndMessage == null && honest.Time < 2 * MaxMatchTime)
		{
			server.Clock.Advance(0.1);
			honest.Update();
			cheater.Update();
			tamperers.ForEach(static tamperer => tamperer.Update());
		}
		honest.Client.Pipe.Dispose();
		cheater.Client.Pipe.Dispose();
		server.Step();
		var cause = $"{cheaterType}: {string.Join(", ", changes.Select(static c => $"{c.Message.Name} {c.Tampering} ({c.Delay} s)"))}";
		return [.. Faults(honest, cheater, isKnownCheater: cheaterType != CheaterType.NotYetSuspicious)
			.Select(fault => $"{cause}: {fault}")];
	}

	static Action<IMessage> ReportFalseResults(Action<IMessage> output) => message =>
	{
		if (message is ShootingResultMsg shotResult)
			shotResult.IsGoal = true;
		else if (message is KeepingResultMsg saveResult)
			saveResult.IsGoal = false;
		output(message);
	};

	IEnumerable<string> Faults(SimulatedPlayer honest, SimulatedPlayer cheater, bool isKnownCheater)
	{
		// If the cheater disrupts the match before the first shot, they lose it, but the honest player doesn't win anything.
		var hasLost = server.Host.World.Players[cheater.Client.Id].Matches is { Played: 1, Won: 0 };
		var canHaveNoWinner = !isKnownCheater || hasLost && honest.Results.Count == 0;
		if (honest.EndMessage != nameof(YouWinMsg) && !(canHaveNoWinner && honest.EndMessage == nameof(OppCancelGame)))
			yield return $"{honest.EndMessage ?? "no result"} after {honest.Results.Count} shots";
		if (honest.MiscountedShots > 0)
			yield return $"{honest.MiscountedShots} shots were not counted as the honest player saw them";
		if (honest.LongestWait > MaxWait)
			yield return $"the honest player waited {honest.LongestWait:0} s";
		if (honest.Time > MaxMatchTime)
			yield return $"the match took {honest.Time:0} s";
		if (isKnownCheater && server.Host.World.Players[honest.Client.Id].Matches.Disputers.Count > 0)
			yield return "the honest player is recorded as having disputes";
	}

	SimulatedPlayer AddPlayer(bool isSkilled)
	{
		server.Network.ClientAddress = $"203.0.{++playerCount / 200}.{playerCount % 200}";
		var client = server.Register($"Eva{playerCount}");
		client.Send(new HandleStadiumsMsg { StadiumId = 1 });
		server.Step();
		client.DiscardMessages();
		client.Send(new ChallengeMsg());
		return new(client, isSkilled);
	}
}
