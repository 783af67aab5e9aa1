/*
 * Plays whole matches between two simulated players and compares what each of them saw. Meet
 * brings both to the hub and has them look for an opponent; then People.Until repeats a condition
 * until it holds. The conditions often act too: they call Play on each pass, which does nothing
 * more once a player has acted in a round. The players are dynamic, so a member renamed in Person
 * breaks these tests only when they run.
 */
namespace Tests.Match;

public class PeopleTests
{
	/// <summary>The server answers in turns of an eighth of a second, so what each of them sends takes its time.</summary>
	[Fact]
	public void Two_people_see_the_same_kicks()
	{
		using var people = new People("Ana", "Bob") { Lag = 4 };
		dynamic ana = people[0], bob = people[1];
		Meet(people);
		people.Until(() =>
		{
			ana.Play(1f, 230f);
			bob.Play(-1f, 300f);
			return ana.Kicks.Count >= 4 && bob.Kicks.Count >= 4;
		}, "two rounds", 200);

		// Each entry holds the frame of the kick and whether it went in, so both must agree on the
		// moment as well as the result.
		Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
		Assert.Contains(((List<string>)ana.Kicks), kick => kick.EndsWith("True"));
	}

	[Fact]
	public void A_duel_has_one_winner_and_both_can_play_again()
	{
		using var people = new People("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		for (var match = 0; match < 2; match++)
		{
			Meet(people);
			people.Until(() =>
			{
				ana.Play(1f, 230f);
				// Bob changes sides in the second match: when Ana shoots towards x 720, he dives
				// to 390 in the first and to 890 in the second.
				bob.Play(match == 0 ? -1f : 1f, 300f);
				return ana.HasWon != null && bob.HasWon != null;
			}, "the result", 900);
			Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
			Assert.NotEqual((bool)ana.HasWon, (bool)bob.HasWon);
			// Each score begins with the player's own goals, so 3:1 for Ana must be 1:3 for Bob.
			Assert.Equal((string)ana.Score, string.Join(':', ((string)bob.Score).Split(':').Reverse()));
		}
		Assert.Empty((List<string>)ana.Errors);
		Assert.Empty((List<string>)bob.Errors);
	}

	[Fact]
	public void Who_stays_wins_when_the_other_is_lost()
	{
		using var people = new People("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		Meet(people);
		LeaveAfterOneKick(people);
		Assert.True((bool)ana.HasWon);
		people.Until(() => ana.IsHome(), "the hub");
	}

	[Fact]
	public void A_match_goes_on_when_a_broken_link_is_there_again()
	{
		using var people = new People("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		Meet(people);
		void PlayUntil(Func<bool> holds, string what) => people.Until(() =>
		{
			ana.Play(1f, 230f);
			bob.Play(-1f, 300f);
			return holds();
		}, what, 200);

		// Waiting for Bob's next round makes the link break within a round, after both have
		// counted the same two kicks.
		PlayUntil(() => ana.Kicks.Count == 2 && bob.Kicks.Count == 2 && (bool)bob.IsInRound, "two kicks and the next round");
		var score = (string)ana.Score;
		bob.LoseLink();
		people.Until(() => !bob.IsInRound, "the end of his round");
		people.Until(() => bob.IsInRound, "the way back into the match", 15);
		Assert.Equal(score, (string)ana.Score);
		Assert.Equal(score, string.Join(':', ((string)bob.Score).Split(':').Reverse()));
		Assert.True((bool)bob.ShowsScore);

		PlayUntil(() => ana.HasWon != null && bob.HasWon != null, "the result");
		Assert.NotEqual((bool)ana.HasWon, (bool)bob.HasWon);
		// Skips the two kicks from before the break.
		Assert.Equal(((List<string>)ana.Kicks)[2..], ((List<string>)bob.Kicks)[2..]);
	}

	[Fact]
	public void A_raised_stake_goes_to_the_winner()
	{
		using var people = new People("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		Meet(people);
		uint before = ana.Coins;
		people.Until(() => ana.CanTap("RaiseBtn"), "the first round");
		Assert.Equal(200, (int)ana.Pot);
		ana.Tap("RaiseBtn");
		people.Until(() => bob.CanTap("FlashButton"), "the question");
		bob.Tap("FlashButton");
		people.Until(() => bob.CanTap("confirmBtn"), "the box");
		bob.Tap("confirmBtn");
		people.Until(() => ana.Pot == 400 && bob.Pot == 400, "the answer", 5);

		LeaveAfterOneKick(people);
		people.Until(() => ana.IsHome(), "the hub");
		// The count before was read right after Meet, so this covers whatever the match took and
		// paid.
		Assert.Equal(before + 300 + 100, (uint)ana.Coins);
	}

	/// <summary>The second player does.</summary>
	static void LeaveAfterOneKick(People people)
	{
		dynamic ana = people[0], bob = people[1];
		people.Until(() =>
		{
			ana.Play(1f, 230f);
			bob.Play(-1f, 300f);
			// Kicks add up over all matches of a player, so this works only in the first one.
			return ana.Kicks.Count == 1 && bob.Kicks.Count == 1;
		}, "a kick", 200);
		bob.Leave();
		people.Until(() => ana.HasWon != null, "the result");
	}

	static void Meet(People people)
	{
		// The single & runs IsHome for both on each pass; with && Bob's windows would stay open
		// until Ana is home.
		people.Until(() => people[0].IsHome() & people[1].IsHome(), "both hubs");
		people[0].LookForOpponent();
		people[1].LookForOpponent();
	}
}
