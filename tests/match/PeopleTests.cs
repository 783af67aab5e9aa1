namespace Tests.Match;

public class PeopleTests
{
	/// <summary>The server answers in turns of an eighth of a second, so what each of them sends takes its time.</summary>
	[Fact]
	public void Two_people_see_the_same_kicks()
	{
		using var people = new People("Ana", "Bob") { Lag = 4 };
		dynamic ana = people[0], bob = people[1];
		people.Until(() => ana.View == "Main/MainView" && bob.View == "Main/MainView", "both hubs");
		ana.LookForOpponent();
		bob.LookForOpponent();
		people.Until(() =>
		{
			ana.Play(1f, 230f);
			bob.Play(-1f, 300f);
			return ana.Kicks.Count >= 4 && bob.Kicks.Count >= 4;
		}, "two rounds", 200);

		Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
		Assert.Contains(((List<string>)ana.Kicks), kick => kick.EndsWith("True"));
	}
}
