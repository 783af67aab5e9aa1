/*
 * Plays random evenings on a simulated clock and checks that two friends find each other after
 * each disturbance. After a first friendly match, 25 turns follow: Event causes a disturbance, and
 * Meet lets both press until they share a match. Time moves through Pass, which runs the server,
 * the guests and the postponed actions second by second; Until repeats it up to a limit. Tell
 * collects the story that Told adds to a failure.
 */
using Zt4Proto;

namespace Tests;

/// <summary>
/// Two friends spend an evening at one server. After whatever comes between one of them presses "Play", and the other one when he gets round
/// to it: they meet. For other evenings: LUCK=7 ./test --filter EveningTests
/// </summary>
public sealed class EveningTests : IDisposable
{
	/// <summary>Seconds after which the slower one presses.</summary>
	const int Slowest = 40;

	readonly ServerUnderTest server = new();
	readonly List<string> story = [];
	Random dice = null!;

	public void Dispose() => server.Dispose();

	[Theory]
	[InlineData(1)]
	[InlineData(2)]
	[InlineData(3)]
	[InlineData(4)]
	[InlineData(5)]
	[InlineData(6)]
	public void Two_friends_meet_again_whatever_comes_between(int evening)
	{
		// With seed 7, the third evening draws from 703, so it can be repeated. The guests and the
		// events share these dice: one more draw anywhere changes the rest of the evening.
		dice = new(100 * Luck.Seed + evening);
		// Midnight comes in the middle of it.
		server.Clock.Advance(11 * 3600);
		Guest ana = new(server, "Ana", dice), bob = new(server, "Bob", dice), cem = new(server, "Cem", dice);
		Guest[] all = [ana, bob, cem];
		foreach (var guest in all)
			guest.OpenHub();
		Pass(1);
		Challenge(ana, bob);
		Assert.True(ana.Match != null && ana.Match == bob.Match, Told("no first match"));

		for (var turn = 0; turn < 25; turn++)
		{
			var (one, other) = dice.Next(2) == 0 ? (ana, bob) : (bob, ana);
			// In two of three turns the match is played to its end first. Otherwise the event
			// falls into the running match, and only cases 0 to 2 are drawn, since the others need
			// a player who can go to the hub.
			var isOver = dice.Next(3) > 0;
			if (isOver)
				Until(() => ana.Match == null && bob.Match == null, "the end of their match", 300);
			Event(one, other, isOver);
			Meet(one, other);
		}

		void Event(Guest one, Guest other, bool isOver)
		{
			switch (dice.Next(isOver ? 8 : 3))
			{
				case 0:
					Tell($"{one.Name}'s link breaks");
					one.HangUp();
					Pass(dice.Next(1, 60));
					one.ComeBack();
					break;
				case 1:
					Tell($"{one.Name} starts the game anew");
					one.HangUp();
					// He comes back 1 to 39 seconds later, which may be after Meet has begun.
					Later(one.ComeBack);
					break;
				case 2:
					Tell("the server begins anew");
					// All links are cut before the restart and opened after it, so no guest holds
					// on to a link of the old run.
					all.ToList().ForEach(static guest => guest.HangUp());
					server.Restart();
					all.ToList().ForEach(static guest => guest.ComeBack());
					break;
				case 3:
					Tell($"{other.Name} does not want to now");
					one.Play();
					Until(() => other.Caller == one.Name, "the call", 5);
					other.Send(new CancelChallengeMsg());
					Until(() => !one.Searches, "the answer", 5);
					if (dice.Next(2) == 0)
						TakeSomebodyElse(one, other);
					break;
				case 4:
					Tell($"{one.Name} takes somebody else");
					one.Play();
					Pass(dice.Next(1, 50));
					TakeSomebodyElse(one, other);
					break;
				case 5:
					Tell($"{one.Name} plays the career");
					one.PlayCareer();
					Later(one.OpenHub);
					break;
				case 6:
					Tell($"{one.Name} plays Cem");
					Challenge(cem, one);
					break;
				default:
					Tell("hours go by");
					for (var hour = dice.Next(1, 8); hour > 0; hour--)
					{
						// The clock leaps over 3590 seconds in which no guest acts; the last ten
						// of the hour are lived through one by one.
						server.Clock.Advance(3590);
						Pass(10);
					}
					break;
			}
		}

		void TakeSomebodyElse(Guest one, Guest other)
		{
			one.Play(new() { Room = other.Name, ChallengeType = ChallengeType.ChallengeNormal });
			Until(() => one.Match != null, "somebody else", 20);
		}

		void Challenge(Guest author, Guest reader)
		{
			Until(() => author.IsFree && reader.IsFree, "both hubs", 300);
			server.PlayFriendly(author.Send, reader.Send);
		}

		void Pass(int seconds)
		{
			for (; seconds > 0; seconds--)
			{
				server.Wait(1);
				foreach (var guest in all)
					guest.Live();
				// Walks over a copy, because the list changes meanwhile. An entry is removed
				// before its action runs, so it runs once.
				foreach (var (time, action) in later.ToArray())
					if (server.Clock.GetUtcNow() >= time && later.Remove((time, action)))
						action();
			}
		}

		void Until(Func<bool> holds, string what, int seconds)
		{
			// The condition is asked before time passes: a limit of 5 gives six checks with five
			// seconds between the first and the last. Meet relies on one call for each second, as
			// its condition also counts the pauses down.
			for (; !holds(); seconds--)
			{
				Assert.True(seconds > 0, Told($"{what} does not come") + string.Join('\n', all.Select(static guest => guest.Describe())));
				Pass(1);
			}
		}

		// Each of them plays on what he plays, and then presses again when he gets round to it.
		void Meet(Guest one, Guest other)
		{
			var (before, others, slow) = ((one.Match, other.Match), 0, dice.Next(Slowest));
			Tell($"{one.Name} presses Play, {other.Name} {slow} s later");
			Dictionary<Guest, int> pauses = new() { [one] = 0, [other] = slow };
			var disappointments = one.Disappointments + other.Disappointments;
			Until(() =>
			{
				if (one.Match != null && one.Match == other.Match && one.IsThere && other.IsThere)
					return true;

				// Counts a match that one of them has newly entered and that has not passed the
				// check above. The match in which he was at the start does not count. One detour
				// is allowed, the second fails the test.
				if (one.Match != before.Item1 && one.Match != null || other.Match != before.Item2 && other.Match != null)
					others++;
				before = (one.Match, other.Match);
				Assert.True(others < 2, Told("they miss each other again and again"));
				Assert.True(one.Disappointments + other.Disappointments == disappointments, Told("one of them waits in vain"));
				// A pause runs down only while its guest is free. From 3 it goes to 2, 1 and 0,
				// and he presses at the fourth check; from 0 he presses at once.
				foreach (var guest in pauses.Keys)
					if (guest.IsFree && pauses[guest]-- <= 0)
					{
						pauses[guest] = dice.Next(Slowest);
						guest.Play(guest.Caller.Length > 0 && dice.Next(2) == 0 ? new() { Room = guest.Caller } : null);
					}
				return false;
			}, "their match", 600);
		}
	}

	/// <summary>
	/// Only Pass runs what is due here, so an action can outlast its turn and fall into the next
	/// one.
	/// </summary>
	readonly List<(DateTimeOffset Time, Action Action)> later = [];

	/// <summary>While the other one may have pressed already.</summary>
	void Later(Action action) => later.Add((server.Clock.GetUtcNow().AddSeconds(dice.Next(1, Slowest)), action));

	void Tell(string what) => story.Add($"{server.Clock.GetUtcNow():HH:mm:ss} {what}");

	string Told(string fault) => $"{fault}, at {server.Clock.GetUtcNow():HH:mm:ss}, after:\n{string.Join('\n', story.TakeLast(12))}";
}
