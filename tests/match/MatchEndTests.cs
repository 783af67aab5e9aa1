/*
 * Plays a chain of matches between two isolated clients, each ended in a different way, and checks
 * that nothing is left over from them. The hub's state is recorded once before the first match,
 * and a round's state once at the start of the first match. CheckRoundStart compares a new round
 * with that record and only then activates skills and opens the emoji menu, so that there is
 * something to clean up. CheckHub returns both players to the hub and compares again.
 */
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
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		ReturnToHub("starting the game");
		// One skill for the shooter and two for the keeper make the three active skills that
		// CheckRoundStart waits for.
		clients.Equip(SkillName.PowerBall, SkillName.BigMan, SkillName.ShrinkGoal);
		List<string> hub = ana.GetMatchState(), round = [];

		void ReturnToHub(string after)
		{
			// The operator & evaluates both sides, so both clients close their windows in each
			// frame, even while Ana is not in the hub yet.
			clients.Until(() => TryReachHub(ana) & TryReachHub(bob), $"both players in the hub after {after}");
			clients.WaitOneSecond();
			// A window may have opened during that second, so the hub must be reached again.
			clients.Until(() => TryReachHub(ana) & TryReachHub(bob), $"both players in the hub after {after}");
		}

		static bool TryReachHub(dynamic client)
		{
			foreach (var button in new[] { "alertBtn", "LeaveButton", "EixtButton" })
				if (client.CanTap(button))
					client.Tap(button);
			return client.TryReachHub();
		}

		void CheckRoundStart(string matchName)
		{
			clients.Until(() => ana.IsInRound && bob.IsInRound, matchName);
			// Ana's first round is the reference for both players and all later matches, so it
			// must be recorded before any skill is used.
			if (round.Count == 0)
				round = ana.GetMatchState();
			Compare(round, matchName);
			clients.Until(() =>
			{
				ana.UseSkills();
				bob.UseSkills();
				return ana.ActiveSkills == 3 && bob.ActiveSkills == 3;
			}, $"active skills in {matchName}", 5);
			ana.Tap("EmotionBtn");
		}

		void CheckHub(string previousMatch)
		{
			ReturnToHub(previousMatch);
			Compare(hub, previousMatch);
		}

		void Compare(List<string> expected, string situation)
		{
			foreach (var client in new[] { ana, bob })
				CompareClient(client, expected, situation);
		}

		static void CompareClient(dynamic client, List<string> expected, string situation)
		{
			// Extension methods such as Except cannot be called on a dynamic value, hence the
			// cast. The result contains what the client has beyond the expected entries: for a and
			// c instead of a and b, it is c.
			if (((List<string>)client.GetMatchState()).Except(expected).ToList() is { Count: > 0 } differences)
				Assert.Fail($"{situation}: {string.Join(", ", differences)}, not {string.Join(", ", expected)}");
		}

		clients.StartMatch();
		CheckRoundStart("the first match");
		clients.CrashMatch();
		CheckHub("a match that crashed on the server");

		clients.StartMatch();
		CheckRoundStart("the second match");
		// Without goals, nobody can win. The flag must be reset afterwards, because the next match
		// needs a winner.
		bob.DeniesGoals = true;
		clients.PlayUntil(() => ana.View == ViewID.MainView && bob.View == ViewID.MainView, "the match to be cancelled");
		bob.DeniesGoals = false;
		CheckHub("a match without a winner");

		clients.StartMatch();
		CheckRoundStart("the third match");
		clients.PlayUntil(() => ana.HasWon != null && bob.HasWon != null, "the result");
		CheckHub("a normal result");

		clients.StartFriendlyMatch();
		CheckRoundStart("a friendly match");
		bob.GiveUp();
		CheckHub("a friendly match that Bob left");

		clients.MakeFriends();
		clients.StartFriendlyMatch();
		CheckRoundStart("another friendly match");
		// Both players must have left the first round, or else CheckRoundStart would accept it as
		// the second one.
		clients.PlayUntil(() => !ana.IsInRound && !bob.IsInRound, "the result of the first shot");
		CheckRoundStart("the second round");
		ana.GiveUp();
		CheckHub("giving up");

		clients.StartMatch();
		CheckRoundStart("the sixth match");
		bob.GiveUp();
		CheckHub("leaving before the first shot");

		// Ana and Bob would wait for each other, so both ask for a different opponent.
		foreach (var client in new[] { ana, bob })
		{
			client.LookForOpponent();
			clients.Until(() => client.CanTap("ElseButton"), "the button for another opponent", 5);
			client.Tap("ElseButton");
			clients.Until(() => client.IsInRound, "a match against a robot");
			CompareClient(client, round, "against a robot");
		}
		clients.Until(() => ana.IsInRound && bob.IsInRound, "two separate matches");
		bob.GiveUp();
		ana.Press("Escape");
		clients.Until(() => ana.CanTap("GiveUpButton"), "the menu", 5);
		// The robot's skill is triggered just before Ana leaves, and outdated messages arrive just
		// after, so both could still affect the hub.
		ana.LetRobotUseSkill((int)SkillName.BigMan);
		ana.Tap("GiveUpButton");
		ana.ReceiveOutdatedMessages();
		CheckHub("a robot that was about to use a skill");

		ana.PlayCareer();
		clients.Until(() => ana.IsInRound, "a career level");
		clients.Until(() =>
		{
			ana.UseSkills();
			return ana.ActiveSkills == 1;
		}, "an active skill in the career", 5);
		ana.Tap("BackButton");
		CheckHub("leaving the career");
	}
}
