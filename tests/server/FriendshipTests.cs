/*
 * Checks matchmaking between two friends with simulated clients that share one server.
 * PlayRematches makes them friends first; then the tests go through a list of delays between the
 * two clicks, after a disturbance or after declined invitations. Time passes only through Wait,
 * which moves the server and the registered clients in small steps. FinishMatch brings a player
 * back to the hub between rounds, but the server keeps its history from one delay to the next.
 */
using Zt4Proto;

namespace Tests;

/// <summary>Two players become friends by playing rematches. From then on, they must meet whenever both press "Play".</summary>
public sealed class FriendshipTests : IDisposable
{
	readonly ServerUnderTest server = new();
	readonly SimulatedClient ana, bob;
	readonly List<SimulatedClient> clients = [];

	public FriendshipTests() => (ana, bob) = (Register("Ana"), Register("Bob"));

	public void Dispose() => server.Dispose();

	SimulatedClient Register(string name)
	{
		SimulatedClient client = new(server, name, new(RandomSeed.Seed));
		client.Send(new TutorialMsg { TutorialInfo = "0:27" });
		client.OpenHub();
		// Wait updates only the clients in this list; one that is missing here would never act.
		clients.Add(client);
		return client;
	}

	/// <summary>Lets time pass until the condition is met.</summary>
	/// <param name="seconds">The time limit</param>
	void Wait(double seconds, Func<bool>? until = null)
	{
		// The condition is checked before the first step, and without one the whole time passes.
		// Reaching the limit is no failure here, so callers have to assert what they waited for.
		for (; seconds > 0 && until?.Invoke() != true; seconds -= PlayerSimulation.StepTime)
		{
			server.Wait(PlayerSimulation.StepTime);
			clients.ForEach(static client => client.Update());
			server.Step();
		}
	}

	/// <summary>Waits for the end of the player's match, and until they are back in the hub.</summary>
	void FinishMatch(SimulatedClient client)
	{
		// Without a match this part ends at once and only the five seconds below pass. Press goes
		// through here as well, so with a delay of 10 Bob clicks about 15 seconds after Ana.
		Wait(900, until: () => client.Match == null);
		Wait(5);
	}

	[Theory]
	[InlineData("nothing happens")]
	[InlineData("Bob declines an invitation")]
	[InlineData("Ana plays a robot")]
	[InlineData("both play robots")]
	[InlineData("Bob plays the career")]
	[InlineData("Bob loses the connection")]
	[InlineData("Ana plays Cem")]
	[InlineData("Cem searches for an opponent")]
	public void Friends_who_both_click_Play_are_matched_with_each_other(string previousEvent)
	{
		PlayRematches();
		var cem = previousEvent.Contains("Cem") ? Register("Cem") : null;
		foreach (var delay in new[] { 0, 5, 10, 15, 20, 27, 35, 40, 50, 58 })
		{
			switch (previousEvent)
			{
				case "Bob declines an invitation":
					ana.ClickPlay();
					Wait(5);
					bob.Cancel();
					Wait(5);
					break;
				case "Ana plays a robot" or "both play robots":
					ana.ClickPlay(new() { Room = "Bob", ChallengeType = ChallengeType.ChallengeNormal });
					Wait(7);
					if (previousEvent == "both play robots")
						bob.ClickPlay(new() { Room = "Ana", ChallengeType = ChallengeType.ChallengeNormal });
					Wait(7);
					break;
				case "Bob plays the career": bob.PlayCareer(); break;
				case "Bob loses the connection": bob.Disconnect(); break;
				case "Ana plays Cem":
					cem!.ClickPlay(new() { Room = "Bob", ChallengeType = ChallengeType.ChallengeNormal });
					ana.ClickPlay(new() { Room = "Cem" });
					Wait(2);
					break;
				case "Cem searches for an opponent": cem!.ClickPlay(); break;
			}

			// After a robot or Cem she may still be playing. Then her click comes from the
			// attempts below, where Press first waits for the end of her match.
			if (ana.IsFree)
				ana.ClickPlay();
			Wait(delay);
			bob.Reconnect();
			Press(bob);
			// The number of earlier opponents is also the index of the next one. If nobody comes,
			// ElementAtOrDefault gives null and the assertion fails with its message instead of an
			// exception.
			var opponentCount = bob.Opponents.Count;
			// Ana may still have to finish a match before she can accept the invitation.
			for (var attempt = 0; attempt < 3 && bob.Opponents.Count == opponentCount; attempt++)
			{
				Press(ana);
				Wait(2);
			}
			Assert.True(bob.Opponents.ElementAtOrDefault(opponentCount) == "Ana",
				$"After {delay} s, Bob doesn't meet Ana but {bob.Opponents.ElementAtOrDefault(opponentCount)}");
			FinishMatch(bob);
		}

		void Press(SimulatedClient client)
		{
			FinishMatch(client);
			client.ClickPlay();
		}
	}

	/// <summary>A friend who declines may only need a moment.</summary>
	/// <param name="refusals">How often Bob declines before both press "Play"</param>
	[Theory]
	[InlineData(1)]
	[InlineData(2)]
	[InlineData(3)]
	public void After_declined_invitations_friends_are_still_matched_with_each_other_instead_of_a_robot(int refusals)
	{
		PlayRematches();
		foreach (var delay in new[] { 0, 2, 5, 19, 45, 70 })
		{
			for (var time = 0; time < refusals; time++)
			{
				// The first invitation names nobody and must still reach Bob, as they are friends;
				// the later ones name him.
				ana.ClickPlay(new() { Room = time > 0 ? "Bob" : "" });
				Wait(5);
				Assert.Equal("Ana", bob.Inviter);
				bob.Cancel();
				Wait(5, until: () => !ana.IsSearching);
				Assert.Equal("Bob", ana.AbsentOpponent);
			}

			var opponentCount = ana.Opponents.Count;
			ana.ClickPlay();
			Wait(delay);
			bob.ClickPlay();
			Wait(2);
			// If Bob's click has reached Ana as an invitation instead of starting the match, she
			// accepts it by naming him.
			if (ana.Inviter.Length > 0)
				ana.ClickPlay(new() { Room = ana.Inviter });
			Wait(1);
			// The delay stands on both sides only so that a failure shows which one it was.
			Assert.Equal((delay, "Bob"), (delay, ana.Opponents.ElementAtOrDefault(opponentCount)));
			FinishMatch(ana);
		}
	}

	void PlayRematches()
	{
		for (var match = 0; match < 3; match++)
		{
			// In the first match only Bob names his opponent; in the two rematches both do.
			ana.ClickPlay(new() { Room = match == 0 ? "" : "Bob" });
			bob.ClickPlay(new() { Room = "Ana" });
			Wait(1);
			Assert.Equal("Bob", ana.Opponents.Last());
			FinishMatch(ana);
		}
	}
}
