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
				bob.Play(match == 0 ? -1f : 1f, 300f);
				return ana.HasWon != null && bob.HasWon != null;
			}, "the result", 900);
			Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
			Assert.NotEqual((bool)ana.HasWon, (bool)bob.HasWon);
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
		people.Until(() =>
		{
			ana.Play(1f, 230f);
			bob.Play(-1f, 300f);
			return ana.Kicks.Count == 1 && bob.Kicks.Count == 1;
		}, "a kick", 200);

		bob.Leave();
		people.Until(() => ana.HasWon != null, "the result");
		Assert.True((bool)ana.HasWon);
		people.Until(() => ana.IsHome(), "the hub");
	}

	static void Meet(People people)
	{
		people.Until(() => people[0].IsHome() & people[1].IsHome(), "both hubs");
		people[0].LookForOpponent();
		people[1].LookForOpponent();
	}
}
