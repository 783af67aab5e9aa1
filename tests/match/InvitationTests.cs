/*
 * Drives two isolated clients by polling conditions, some of which also act on a client. Each test
 * brings the pair into a situation, then expects either a shared match, checked by
 * AcceptInvitation, or a text that explains why none starts. Ana must be client 0 and Bob client
 * 1.
 */
using ZT4.Client;

namespace Tests.Match;

/// <summary>Ana invites her friend Bob while he is busy. He must see the invitation, and it must lead both into the same match.</summary>
public class InvitationTests
{
	/// <param name="view">What Bob sees of the practice match when he accepts the invitation</param>
	[Theory]
	[InlineData(ViewID.StadiumsView)]
	[InlineData(ViewID.MatchView)]
	[InlineData(ViewID.GameView7)]
	[InlineData(ViewID.ResultView)]
	public void A_friends_invitation_can_be_accepted_during_a_practice_match(string view)
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.MakeFriends();
		bob.StartPractice();
		clients.Until(() =>
		{
			// Bob acts only until the wanted view appears, so that he is still in it when Ana
			// invites him.
			if (bob.View != view)
				bob.Practise();
			return bob.View == view;
		}, view, 400);
		ana.LookForOpponent();
		AcceptInvitation(clients);
		Nothing.In((List<string>)bob.Errors);
	}

	[Fact]
	public void A_player_with_a_very_low_frame_rate_sees_that_a_friend_did_not_answer()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.MakeFriends();
		ana.LookForOpponent();
		// Ana's client now runs only every 30th frame, and each of these advances her game by one
		// second.
		ana.SecondsPerFrame = 1;
		clients.Until(() => ana.ShowsText("conTentText", "Bob didn't answer"), "the reason why no match starts", 90);
	}

	[Fact]
	public void A_friend_who_has_missed_two_invitations_can_be_invited_again()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.MakeFriends();
		ana.LookForOpponent();
		// LookForOpponent is called only once, so tapping cancelButton has to lead to the next
		// invitation, including the one accepted below.
		for (var time = 0; time < 2; time++)
		{
			clients.Until(() => ana.CanTap("cancelButton"), "the question whether to invite Bob again", 70);
			ana.Tap("cancelButton");
			clients.WaitOneSecond();
		}
		AcceptInvitation(clients);
	}

	[Fact]
	public void Accepting_a_challenge_from_a_player_who_has_quit_shows_why_no_match_starts()
	{
		using var clients = new IsolatedClients("Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		// The & evaluates both sides, so Bob also closes his windows while Ana isn't ready yet.
		clients.Until(() => ana.TryReachHub() & bob.TryReachHub(), "both players in the hub");
		clients.PostChallenge(ana);
		clients.Until(() => bob.CanTap("CallButton"), "the challenge", 5);
		ana.Leave();
		clients.WaitOneSecond();
		bob.Tap("CallButton");
		clients.Until(() => bob.ShowsText("message", "Ana lost the connection"), "the reason", 3);
	}

	/// <summary>Lets Bob accept Ana's invitation, and checks that both play the same match.</summary>
	static void AcceptInvitation(IsolatedClients clients)
	{
		dynamic ana = clients[0], bob = clients[1];
		clients.Until(() => bob.CanTap("JoinButton"), "the invitation", 20);
		bob.Tap("JoinButton");
		clients.Until(() => ana.IsInRound && bob.IsInRound, "their match", 40);
		Assert.Equal(("Bob", "Ana"), ((string)ana.Opponent, (string)bob.Opponent));
		// These are the clients' own lists, not copies. Clearing them removes earlier shots, so
		// that each holds just the new one.
		List<string> hers = ana.Kicks, his = bob.Kicks;
		hers.Clear();
		his.Clear();
		clients.PlayUntil(() => hers.Count == 1 && his.Count == 1, "a shot");
		Assert.Equal(hers, his);
	}
}
