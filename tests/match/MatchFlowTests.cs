/*
 * Checks that players can move from one match to the next and can always start or cancel a search.
 * The first test plays a whole match against a robot through the real views, then clicks the
 * button for another one and expects a clean score. The second test floods a game server with
 * requests before it starts or cancels a search.
 */
using Engine;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public class MatchFlowTests
{
	[Fact]
	public void The_player_can_start_another_match_after_finishing_one()
	{
		using var duel = new MatchUnderTest();
		duel.Start();
		Assert.Equal([ViewID.MatchView, ViewID.CourtPreview, ViewID.GameView7], duel.Views.TakeLast(3));
		Assert.Single(duel.Sent.OfType<PlayerIntroFinishedMsg>());

		// The limit of 60 rounds keeps the test from running forever if no match result appears.
		for (var kicks = 0; kicks < 60 && !duel.Shows(ViewID.ResultView); kicks++)
		{
			duel.Wait(2);
			if (duel.IShoot)
				duel.Shoot(new(3000, 250, 200));
			duel.Until(() => duel.Shows(ViewID.RoundResultView), "the result of the round", 40);
			// The view must close first, or the next pass would take the same result for that of a
			// new round.
			duel.Until(() => !duel.Shows(ViewID.RoundResultView), "the next round");
		}
		duel.Until(() => ViewManager.Instance.IsWindowOpen(WindowID.Win_Lose),
			$"the end at {Game.Instance.MyScore}:{Game.Instance.OppScore} after {Game.Instance.GetMyRoundResult().Count} rounds");

		Node? againButton = null;
		// The condition also stores the button that it finds, so it is not null after the wait.
		duel.Until(() => (againButton = Canvas.Main!.Node.Tree().FirstOrDefault(n => n is { Name: "AgainButton", ActiveInTree: true })) != null,
			"the button for another match");
		againButton!.Get<Button>()!.Click();
		duel.Until(() => duel.Shows(ViewID.GameView7), "the next match", 60);
		Assert.Equal([ViewID.MatchView, ViewID.GamePreview, ViewID.GameView7], duel.Views.TakeLast(3));
		Assert.Equal((0u, 0u, 0), (Game.Instance.MyScore, Game.Instance.OppScore, Game.Instance.GetMyRoundResult().Count));
		Nothing.In(duel.Errors);
	}

	/// <summary>
	/// If a client sends too many requests within a second, the server ignores the rest, but never a request to start or cancel a search.
	/// </summary>
	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void Players_can_start_or_cancel_matchmaking_even_after_sending_too_many_other_requests(bool cancels)
	{
		using GameUnderTest game = new("search-hasty");
		game.Register("Ana");
		// To be cancelled, a search must already be running before the flood of requests.
		if (cancels)
			VC_Match.Enter();
		// No frame runs between these requests, so they are all sent at practically the same
		// moment.
		for (var i = 0; i < 40; i++)
			Game.Instance.SendExternalMsg(new LoadStadiumsMsg());
		if (cancels)
			ViewManager.Instance.CurrentVcs.OfType<VC_Match>().Single().CancelButton!.Click();
		else
			VC_Match.Enter();
		game.Until(() => cancels ? game.CanTap("MatchButton") : FrameManager.Instance.InBattle, "the end of the search", 40);
	}
}
