/*
 * Plays matches against a robot in the complete game. One test counts the messages that the client
 * sends and compares them with the match's own list of rounds and its score. The other follows the
 * model of the keeper's hands through a refresh message, a skill and the change of roles.
 */
using ZT4.Client;
using Zt4Proto;

namespace Tests.Match;

public class RobotMatchTests
{
	[Fact]
	public void Every_shot_against_a_robot_is_reported_to_the_server_once()
	{
		using var game = new GameUnderTest("robot-match");
		game.Register("Ana");
		int shots = 0, reports = 0;
		// Subscribe before the match starts, or the first shots would be missing from the counts.
		Game.Instance.HookMsg += message =>
		{
			shots += message is SyncShootingCmdMsg ? 1 : 0;
			// A replay detects the goal again, but doesn't report it to the server.
			reports += message is ShootingResultMsg or KeepingResultMsg && !FrameManager.Instance.Replaying ? 1 : 0;
		};
		game.PlayUntil(() => ViewManager.Instance.CurrentViewID == ViewID.ResultView, "the match's end");

		var match = Game.Instance;
		List<bool> mine = match.GetMyRoundResult(), theirs = match.GetOppRoundResult();
		// The hook sees shot commands only for the player's own rounds, but results for both
		// sides. After five rounds each, that makes 5 shots and 10 reports.
		Assert.Equal((shots, reports), (mine.Count, mine.Count + theirs.Count));
		Assert.Equal((mine.Count(g => g), theirs.Count(g => g)), ((int)match.MyScore, (int)match.OppScore));
		Assert.Equal((match.MyScore > match.OppScore, false), (match.WinGame, FrameManager.Instance.InBattle));
	}

	[Fact]
	public void The_keeper_still_wears_gloves_after_being_hit_by_a_tomato()
	{
		using var game = new GameUnderTest("gloves");
		game.Register("Ana");
		game.Tap("MatchButton");
		ToRound(E_GAME_MODE.EGM_GOALKEEPING);
		var gloves = VisibleHands(Player.GetMyPlayer());
		Assert.StartsWith("mesh_glove", gloves);
		// This message must not replace the gloves with another model.
		MessageDispatcher.Instance.DispatchMessage(new RefreshExpiredNumberMsg());
		Assert.Equal(gloves, VisibleHands(Player.GetMyPlayer()));
		SkillManager.Instance.UseAbility((int)SkillName.Tomato, 1, SkillUser.MyPlayer);
		ToRound(E_GAME_MODE.EGM_SHOOTING);
		// The roles have changed, so the keeper is now the opponent.
		Assert.StartsWith("mesh_glove", VisibleHands(Player.GetOppPlayer()));

		// Waits until a round with this role has run for more than 5 frames. The pattern also
		// covers a missing FrameManager.
		void ToRound(E_GAME_MODE role) =>
			game.Until(() => FrameManager.Instance is { InBattle: true, FrameId: > 5 } && Game.Instance.GameMode == role, $"{role}", 120);

		static string VisibleHands(Player? player) => player!.GetModel()!.Child("Dummy_hand")!.Children[0].Name;
	}
}
