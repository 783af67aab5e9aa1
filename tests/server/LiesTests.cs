using Google.Protobuf;
using Server;
using Zt4Proto;

namespace Tests;

/// <summary>
/// Whatever a changed game does with its messages, who plays well against it wins as he would against anybody, waits no longer than the
/// settings say, and is not remembered for having differed.
/// </summary>
public sealed class LiesTests : IDisposable
{
	/// <summary>Seconds: a little less than the server waits for a word.</summary>
	const int Late = 20;

	/// <summary>Seconds for which a keeper may stand still, and by which all the waiting can draw out a match of four kicks.</summary>
	const double LongestWait = 62, LongestMatch = 330;

	enum Liars
	{
		/// <summary>He lies in this one way. He has done so with two people before.</summary>
		Sly,

		/// <summary>He also says of each ball what he would like.</summary>
		Greedy,

		/// <summary>The same one, but nobody knows him yet. Then a match may end without a winner.</summary>
		Unknown,
	}

	readonly ServerUnderTest server = new();
	int people;

	public void Dispose() => server.Dispose();

	/// <summary>All that a player can say to his match.</summary>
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
	[InlineData(Lie.TooLate)]
	[InlineData(Lie.Never)]
	[InlineData(Lie.Twice)]
	[InlineData(Lie.OutOfOrder)]
	[InlineData(Lie.Untrue)]
	public void Nobody_gains_by_what_his_game_does_with_a_message(Lie lie) =>
		Nothing.In([.. from message in messages from liar in Enum.GetValues<Liars>() from fault in Play(liar, (message, lie, Late)) select fault]);

	[Fact]
	public void Nobody_gains_by_two_lies_at_once()
	{
		Random random = new(RandomSeed.Seed);
		Nothing.In([.. Enumerable.Range(0, 300).SelectMany(i => Play((Liars)(i % 3), Any(), Any()))]);

		(Type, Lie, int) Any() => (messages[random.Next(messages.Length)], (Lie)random.Next(5), random.Next(1, 60));
	}

	/// <summary>One match.</summary>
	/// <returns>what was wrong with it for the honest one</returns>
	List<string> Play(Liars who, params (Type Message, Lie Lie, int Late)[] lies)
	{
		WireGame honest = Enter(isGood: true), other = Enter(isGood: false);
		if (who != Liars.Unknown)
			server.Change(other.Client, player =>
			{
				player.Matches.JudgedSince = server.Host.World.Day;
				player.Matches.Disputers.Add([1, 2]);
			});
		List<Liar> liars = [];
		foreach (var (message, lie, late) in lies)
		{
			liars.Add(new(other, other.Link, message, lie, late));
			other.Link = liars[^1].Say;
		}
		if (who != Liars.Sly)
			other.Link = Claim(other.Link);

		while (honest.End == null && honest.Time < 2 * LongestMatch)
		{
			server.Clock.Advance(0.1);
			honest.Move();
			other.Move();
			liars.ForEach(static liar => liar.Move());
		}
		honest.Client.Pipe.Dispose();
		other.Client.Pipe.Dispose();
		server.Step();
		return [.. Faults(honest, other, isKnown: who != Liars.Unknown).Select(fault => $"{who}: {string.Join(", ", lies.Select(static l => $"{l.Message.Name} {l.Lie} ({l.Late} s)"))}: {fault}")];
	}

	static Action<IMessage> Claim(Action<IMessage> link) => message =>
	{
		if (message is ShootingResultMsg shot)
			shot.IsGoal = true;
		else if (message is KeepingResultMsg save)
			save.IsGoal = false;
		link(message);
	};

	IEnumerable<string> Faults(WireGame honest, WireGame other, bool isKnown)
	{
		// Whose game spoils a match before its first ball has lost it all the same, but there was nothing to win.
		var hasLost = server.Host.World.Players[other.Client.Id].Matches is { Played: 1, Won: 0 };
		var canHaveNoWinner = !isKnown || hasLost && honest.Results.Count == 0;
		if (honest.End != nameof(YouWinMsg) && !(canHaveNoWinner && honest.End == nameof(OppCancelGame)))
			yield return $"{honest.End ?? "no end"} after {honest.Results.Count} kicks";
		if (honest.Wronged > 0)
			yield return $"{honest.Wronged} balls were not counted as he has seen them";
		if (honest.LongestWait > LongestWait)
			yield return $"he waited {honest.LongestWait:0} s";
		if (honest.Time > LongestMatch)
			yield return $"it took {honest.Time:0} s";
		if (isKnown && server.Host.World.Players[honest.Client.Id].Matches.Disputers.Count > 0)
			yield return "he is said to have differed";
	}

	WireGame Enter(bool isGood)
	{
		server.Network.ClientAddress = $"203.0.{++people / 200}.{people % 200}";
		var client = server.Register($"Eva{people}");
		client.Send(new HandleStadiumsMsg { StadiumId = 1 });
		server.Step();
		client.Forget();
		client.Send(new ChallengeMsg());
		return new(client, isGood);
	}
}
