using ZT4.Client;

namespace Tests.Match;

public class MatchEndTests
{
	/// <summary>
	/// Before each match ends, the keeper is enlarged, the goal is small and the emoji menu is open. None of this may remain afterwards.
	/// </summary>
	[Fact]
	public void Effects_of_a_finished_match_do_not_remain_in_the_hub_or_the_next_match()
	{
		using var people = new IsolatedClients("Ana", "Bob");
		dynamic ana = people[0], bob = people[1];
		GoHome("starting the game");
		people.Equip(SkillName.PowerBall, SkillName.BigMan, SkillName.ShrinkGoal);
		List<string> hub = ana.GetMatchState(), round = [];

		void GoHome(string after)
		{
			people.Until(() => IsHome(ana) & IsHome(bob), $"both players in the hub after {after}");
			people.WaitOneSecond();
			people.Until(() => IsHome(ana) & IsHome(bob), $"both players in the hub after {after}");
		}

		static bool IsHome(dynamic person)
		{
			foreach (var key in new[] { "alertBtn", "LeaveButton", "EixtButton" })
				if (person.CanTap(key))
					person.Tap(key);
			return person.TryReachHub();
		}

		void Begin(string what)
		{
			people.Until(() => ana.IsInRound && bob.IsInRound, what);
			if (round.Count == 0)
				round = ana.GetMatchState();
			Compare(round, what);
			people.Until(() =>
			{
				ana.UseSkills();
				bob.UseSkills();
				return ana.ActiveSkills == 3 && bob.ActiveSkills == 3;
			}, $"active skills in {what}", 5);
			ana.Tap("EmotionBtn");
		}

		void End(string how)
		{
			GoHome(how);
			Compare(hub, how);
		}

		void Compare(List<string> expected, string when)
		{
			foreach (var person in new[] { ana, bob })
				CompareOne(person, expected, when);
		}

		static void CompareOne(dynamic person, List<string> expected, string when)
		{
			if (((List<string>)person.GetMatchState()).Except(expected).ToList() is { Count: > 0 } left)
				Assert.Fail($"{when}: {string.Join(", ", left)}, not {string.Join(", ", expected)}");
		}

		people.StartMatch();
		Begin("the first match");
		people.CrashMatch();
		End("a match that crashed on the server");

		people.StartMatch();
		Begin("the second match");
		bob.DeniesGoals = true;
		people.PlayUntil(() => ana.View == ViewID.MainView && bob.View == ViewID.MainView, "the match to be cancelled");
		bob.DeniesGoals = false;
		End("a match without a winner");

		people.StartMatch();
		Begin("the third match");
		people.PlayUntil(() => ana.HasWon != null && bob.HasWon != null, "the result");
		End("a normal result");

		people.StartFriendlyMatch();
		Begin("a friendly match");
		bob.GiveUp();
		End("a friendly match that Bob left");

		people.MakeFriends();
		people.StartFriendlyMatch();
		Begin("another friendly match");
		people.PlayUntil(() => !ana.IsInRound && !bob.IsInRound, "the result of the first shot");
		Begin("the second round");
		ana.GiveUp();
		End("giving up");

		people.StartMatch();
		Begin("the sixth match");
		bob.GiveUp();
		End("leaving before the first shot");

		// Ana and Bob would wait for each other, so both ask for a different opponent.
		foreach (var person in new[] { ana, bob })
		{
			person.LookForOpponent();
			people.Until(() => person.CanTap("ElseButton"), "the button for another opponent", 5);
			person.Tap("ElseButton");
			people.Until(() => person.IsInRound, "a match against a robot");
			CompareOne(person, round, "against a robot");
		}
		people.Until(() => ana.IsInRound && bob.IsInRound, "two separate matches");
		bob.GiveUp();
		ana.Press("Escape");
		people.Until(() => ana.CanTap("GiveUpButton"), "the menu", 5);
		ana.LetRobotUseSkill((int)SkillName.BigMan);
		ana.Tap("GiveUpButton");
		ana.ReceiveOutdatedMessages();
		End("a robot that was about to use a skill");

		ana.PlayCareer();
		people.Until(() => ana.IsInRound, "a career level");
		people.Until(() =>
		{
			ana.UseSkills();
			return ana.ActiveSkills == 1;
		}, "an active skill in the career", 5);
		ana.Tap("BackButton");
		End("leaving the career");
	}
}
