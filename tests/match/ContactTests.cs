/*
 * Plays rounds in a simulated match and compares the sounds, result texts, animations and ball
 * states that follow a contact. Keeper tests call FaceShot, wait, and tap where the keeper should
 * dive; shooter tests send the shot as a command, so that it goes exactly to the chosen point.
 * Until advances the match to a condition and fails after a time limit, while Wait lets a fixed
 * time pass. The outcome is then read from shared state such as GoalResultText and the list of
 * sounds in the round. Settings that would make the outcome random are fixed before the moment
 * they matter.
 */
using System.Numerics;
using Engine;
using Zt4Proto;
using ZT4.Client;

namespace Tests.Match;

/// <summary>Tests the sounds, texts and animations when the ball hits something.</summary>
public class ContactTests
{
	/// <summary>
	/// Far enough to the side that the keeper has to dive for it. The flight must be long enough
	/// for that: with 1200 ms, a dive after DiveDelay has 0.65 seconds left.
	/// </summary>
	static readonly Vector3 inReach = new(3000, 240, 170);

	/// <summary>How long after the kick a dive must start to reach the ball with the hands, in seconds.</summary>
	const double DiveDelay = 0.55;

	/// <summary>
	/// What a remote player would send for a dive. Each read creates a new message, so tests can't
	/// change each other's.
	/// </summary>
	static SGKeepingParams Dive => new() { Velocity = { 0, 0.3f, 0.3f }, Direction = { 0, 1, 1 }, Touch = { 200, 100 } };

	/// <summary>
	/// The sounds are those after the whistle and the kick, in order. They end in "fail" for a
	/// conceded goal and in "success" for every other result, as the player is the keeper here.
	/// </summary>
	[Theory]
	[InlineData(250, 100, false, "ball_hit_net fail", "TXT_Word_OhNo")]
	[InlineData(361, 100, false, "ball_hit_bar success", "TXT_Word_Post")]
	[InlineData(100, 286, false, "ball_hit_bar success", "TXT_Word_Bar")]
	[InlineData(600, 100, false, "ball_hit_board success", "TXT_Word_Out")]
	[InlineData(0, 90, false, "gk_save_ball2 gk_save_ball1 success", "TXT_Word_GreatSave")]
	[InlineData(240, 170, true, "gk_jump gk_save_ball1 success", "TXT_Word_GreatSave")]
	public void Each_result_of_a_shot_plays_its_sounds_only_once(float side, float height, bool dives, string sounds, string textId)
	{
		using var duel = new MatchUnderTest();
		Vector3 aim = new(3000, side, height);
		duel.FaceShot(aim, milliseconds: dives ? 1200 : 600);
		if (dives)
		{
			duel.Wait(DiveDelay);
			duel.Tap(aim);
		}
		duel.Until(() => GoalResultText.GameResult_Text != null, "the result text");
		// A sound that is wrongly repeated comes after the text, so it needs a moment to get into
		// the list before the exact comparison.
		duel.Wait(0.2);

		Assert.Equal("whistle kick_ball " + sounds, duel.SoundsInRound);
		Assert.Equal(TextManager.Instance[textId], GoalResultText.GameResult_Text!.GetBelow<Text>()!.Value);
	}

	/// <summary>
	/// Here the player is the shooter, so the same point can need another text: side 600 is "Wide"
	/// here but "Out" for the keeper above.
	/// </summary>
	[Theory]
	[InlineData(361, 100, "TXT_Word_Post")]
	[InlineData(100, 286, "TXT_Word_Bar")]
	[InlineData(100, 420, "TXT_Word_High")]
	[InlineData(600, 100, "TXT_Word_Wide")]
	[InlineData(200, 100, "TXT_Word_Saved")]
	public void The_result_text_explains_why_a_shot_missed(float side, float height, string textId)
	{
		using var duel = new MatchUnderTest();
		GameConfigurations.Instance.SetMyGlobalConfig("ArbitrarilyBall", false);
		duel.Start();
		duel.WaitForTurn(shooting: true);
		// Use the perfect robot keeper, which saves every shot within reach.
		Player.SetMyConfig("UsePerfectAI", true);
		Pitch.Command(new SyncShootingCmdMsg { BallParams = Pitch.ShotAt(new(3000, side, height), time: 900) });

		duel.Until(() => GoalResultText.GameResult_Text != null, "the result text");

		Assert.Equal(TextManager.Instance[textId], GoalResultText.GameResult_Text!.GetBelow<Text>()!.Value);
	}

	[Theory]
	[InlineData(SkillName.PlayerWall, Etype.PlayerWall1, "gk_save_ball1 success")]
	[InlineData(SkillName.Vortex, Etype.Votex, "gust success")]
	public void A_ball_stopped_by_a_skill_of_the_keeper_counts_as_a_save(SkillName skill, Etype obstacle, string sounds)
	{
		using var duel = new MatchUnderTest();
		GameConfigurations.Instance.SetMyGlobalConfig("ArbitrarilyBall", false);
		duel.Start();
		duel.Until(() => duel.Shows(ViewID.GameView7) && !duel.IShoot, "a round as keeper", 60);
		SkillManager.Instance.UseAbility((int)skill, 1, SkillUser.MyPlayer);
		// If the test waited longer, the robot would take its own shot first.
		duel.Until(() => EntityManager.Instance.GetEntity(obstacle) != null, "the obstacle");
		var (ball, obstaclePosition) = (duel.Ball.GetPosition(), ((Entity)EntityManager.Instance.GetEntity(obstacle)!).GetPosition());
		var aim = ball + (obstaclePosition - ball) * ((PlayerSteps.GoalLine - ball.X) / (obstaclePosition.X - ball.X));
		Pitch.Command(new SyncShootingCmdMsg { BallParams = Pitch.ShotAt(aim with { Z = 60 }, time: 600) });

		duel.Until(() => GoalResultText.GameResult_Text != null, "the result text");

		Assert.Equal(TextManager.Instance["TXT_Word_GreatSave"], GoalResultText.GameResult_Text!.GetBelow<Text>()!.Value);
		duel.Wait(0.2);
		// Only the end is compared, because the skill may have played sounds of its own before the
		// kick.
		Assert.EndsWith("kick_ball " + sounds, duel.SoundsInRound);
	}

	[Fact]
	public void The_keeper_still_holds_a_caught_high_ball_while_celebrating()
	{
		using var duel = new MatchUnderTest();
		Vector3 overHead = new(3000, 0, 170);
		duel.FaceShot(overHead, milliseconds: 1000);
		// With 0 the keeper holds every catch; otherwise chance would decide whether there is a
		// ball to hold.
		Player.SetMyConfig("BallLosePercentage", 0f);
		duel.Wait(0.55);
		duel.Tap(overHead);
		duel.Until(() => duel.Me.GetAnimationCurrentClipId() == AnimationId.GkLanding90WB, "the landing");

		// The short limit makes sure that the celebration directly follows the landing, while the
		// ball is still in the keeper's hands.
		duel.Until(() => duel.Me.GetAnimationCurrentClipId() == AnimationId.GkRoundWin04, "the keeper's celebration", 0.3);

		Assert.Equal(BallState.BeHold, duel.Ball.BallState);
	}

	[Fact]
	public void If_the_keeper_drops_the_ball_the_result_text_says_so()
	{
		using var duel = new MatchUnderTest();
		duel.FaceShot(inReach, milliseconds: 1200);
		Player.SetMyConfig("BallLosePercentage", 1f);
		duel.Wait(DiveDelay);
		duel.Tap(inReach);
		duel.Until(() => GoalResultText.GameResult_Text != null, "the result text");

		Assert.Equal(TextManager.Instance["TXT_Word_Slipped"], GoalResultText.GameResult_Text!.GetBelow<Text>()!.Value);
	}

	[Fact]
	public void The_crowd_is_quiet_before_a_shot_and_reacts_to_the_result()
	{
		using var duel = new MatchUnderTest();
		// The lists of expected values below follow this order: the normal stadium noise stops
		// before the shot, and the two tense sounds replace it.
		SoundID[] crowd = [SoundID.Bg_Stadium, SoundID.Bg_Hush, SoundID.Crowd_Rise];
		duel.FaceShot(new(3000, 250, 100), milliseconds: 600);
		Assert.Equal([false, true, true], crowd.Select(SoundsManger.Instance.IsSoundPlaying));

		duel.Until(() => GoalResultText.GameResult_Text != null, "the result text");
		duel.Wait(0.2);

		Assert.Equal([true, false, false], crowd.Select(SoundsManger.Instance.IsSoundPlaying));
	}

	[Fact]
	public void The_keeper_celebrates_a_missed_shot_without_changing_position()
	{
		using var duel = new MatchUnderTest();
		// The long flight lets the keeper dive to the other side and begin to get up before the
		// ball is out. The slower animation set next keeps them getting up until then.
		duel.FaceShot(new(3000, 600, 100), milliseconds: 2600);
		Player.SetMyConfig("AnimationGetUpSpeed", 0.5f);
		duel.Tap(new(3000, -240, 170));
		duel.Until(() => duel.Ball.BallResult != BallResult.Unknow, "the result of the shot");
		Assert.EndsWith("GetUp", duel.Me.GetAnimationCurrentClipId().ToString());

		duel.Until(() => duel.Me.GetAnimationCurrentClipId() == AnimationId.GkRoundWin03, "the keeper's celebration");

		var keeperX = duel.Me.Node.Position.X;
		// The spine must stay within 0.4 of the node for 8 frames. A jump while one animation
		// blends into the next would show up here, even though the node itself stands still.
		for (var i = 0; i < 8; i++, duel.Frame())
			Assert.Equal(keeperX, Dummys.Instance.GetDummyTransform(Dummys.DummyType.Dummy_Bip01Spine1, duel.Me.Node)!.Position.X, 0.4f);
	}

	[Fact]
	public void The_replay_of_a_save_also_ends_with_a_save()
	{
		using var duel = new MatchUnderTest();
		duel.FaceShot(inReach, milliseconds: 1200);
		// Let the keeper get up so slowly that they are still on the ground when the replay starts.
		Player.SetMyConfig("AnimationGetUpSpeed", 0.3f);
		duel.Wait(DiveDelay);
		duel.Tap(inReach);
		var live = Rebound();

		// The replay must have cleared the result first, or the second Rebound would return at
		// once with the values of the live shot.
		duel.Until(() => FrameManager.Instance.Replaying && duel.Ball.BallResult == BallResult.Unknow, "the replay");

		// The speed is compared too, so the replayed ball has to bounce off in exactly the same
		// way, not just be saved again.
		Assert.Equal(live, Rebound());
		// Ignore the sound of an emoji that the robot may have sent.
		Assert.EndsWith("success kick_ball gk_jump gk_save_ball1", duel.SoundsInRound.Replace(" hint", ""));

		(BallResult, Vector3) Rebound()
		{
			duel.Until(() => duel.Ball.BallResult != BallResult.Unknow, "the result of the shot");
			return (duel.Ball.BallResult, duel.Ball.Speed);
		}
	}

	[Fact]
	public void A_keepers_dive_that_was_delayed_by_the_network_is_just_as_late_in_the_replay()
	{
		using var duel = new MatchUnderTest();
		duel.Start();
		duel.WaitForTurn(shooting: true);
		var clock = FrameManager.Instance;
		Pitch.Command(new SyncShootingCmdMsg { BallParams = Pitch.ShotAt(new(3000, -280, 230)) });
		duel.Wait(0.4);
		// The dive is dated five frames back, as if it had been on its way for that long.
		Game.Instance.ReciveMessage(new SyncGKeepingCmdMsg { FrameId = clock.FrameId - 5, KeepParams = Dive });
		duel.Until(() => duel.Ball.BallState == BallState.Flying, "the ball to be kicked");
		var (kickFrame, height) = (clock.FrameId, duel.Robot.GetPosition().Z);

		// Frame numbers repeat during the replay, so the same number finds the same moment. The
		// check for slow motion keeps the live round from matching.
		duel.Until(() => FrameManager.Instance.Replaying && clock.FrameSpeed < 1 && clock.FrameId == kickFrame, "the kick in the replay");

		// The robot must already be in the air at the kick. If it still stood on the ground, the
		// comparison below would prove nothing.
		Assert.NotEqual(0, height);
		Assert.Equal(height, duel.Robot.GetPosition().Z);
	}

	[Fact]
	public void A_robot_keeper_still_dives_if_the_round_ends_before_the_planned_dive()
	{
		using var duel = new MatchUnderTest();
		duel.Start();
		duel.WaitForTurn(shooting: true);
		// The dive is planned 60 frames ahead, and the round is ended straight away, before that
		// frame is reached.
		Game.Instance.ReciveMessage(new SyncGKeepingCmdMsg { FrameId = FrameManager.Instance.FrameId + 60, KeepParams = Dive });

		Game.Instance.ReciveMessage(new RoundFinishedMsg { RoundRet = new() { IsGoal = true, MyScore = 1 } });

		duel.Until(() => duel.Robot.GetPosition().Z > 0, "the dive", seconds: 0.2);
	}
}
