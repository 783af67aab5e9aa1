/*
 * Checks when the match menu stops a match and when it lets it go on. The tests use GameUnderTest
 * to play to a chosen moment, then open the menu with Escape or by taking the focus away, and
 * treat a tappable GoOnButton as the sign that it's open. Whether time stands still is read from
 * FrameManager.FrameId, compared before and after a wait. The order matters: the frame is only
 * read once the menu is open, since the match runs until then. Each test ends by requiring an
 * empty error list.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public class MatchMenuTests
{
	[Fact]
	public void The_match_menu_pauses_a_match_against_a_robot()
	{
		using GameUnderTest game = new("match-menu");
		game.Register("Ana");
		var clock = FrameManager.Instance;
		// More than ten frames must have passed, so that an unchanged number later means a stopped
		// clock and not a round that hasn't begun.
		game.PlayUntil(() => clock.InBattle && clock.FrameId > 10, "the first round");
		Keys.Push("Escape");
		game.Until(() => game.CanTap("GoOnButton"), "the menu");
		game.SaveScreenshot("menu");
		var frame = clock.FrameId;
		game.Wait(2);
		Assert.Equal(frame, clock.FrameId);

		Keys.Push("Enter");
		game.Wait(1);
		Assert.True(clock.FrameId > frame);
		Assert.False(game.Shows("GoOnButton"));

		Keys.Push("Escape");
		game.Tap("GiveUpButton");
		// Until the text exists, the chain of ?. gives null, which isn't equal to "-1", so the
		// wait goes on.
		game.Until(() => game.Find("LoseEnergyText")?.Get<Text>()?.DisplayedText == "-1", "the energy that giving up has cost");
		game.SaveScreenshot("given-up");
		game.ToHub();
		var clientData = DataCenter.Instance.MyPlayerMsg!.BasicData;
		var serverPlayer = game.Server.World.Players[clientData.Id];
		Assert.False(serverPlayer.Matches.Last!.Won);
		Assert.Equal((serverPlayer.Energy, serverPlayer.Fans), ((int)clientData.Energy, clientData.Fans));

		// Giving up while the ball flies leaves a shot unfinished. Another match must still start
		// afterwards, here with Enter in the hub.
		game.PlayUntil(() => clock.InBattle && Ball.GetBall()!.BallState == BallState.Flying, "a shot in another match");
		Keys.Push("Escape");
		game.Tap("GiveUpButton");
		game.ToHub();
		game.Press("Enter");
		game.Until(() => !game.Shows("MatchButton"), "a third match", 5);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Switching_to_another_window_pauses_a_match_against_a_robot()
	{
		using GameUnderTest game = new("match-menu-focus");
		game.Register("Ana");
		game.Tap("MatchButton");
		// The focus goes right after the tap, before a round has begun. The menu must therefore
		// appear with the first round and stop it by frame 2.
		World.Focus(false);
		game.Until(() => game.CanTap("GoOnButton"), "the menu at the start of the first round");
		game.Wait(20);
		Assert.InRange(FrameManager.Instance.FrameId, 0u, 2u);

		// Without a window manager, the game doesn't get the focus back.
		game.Tap("GoOnButton");
		game.Wait(1);
		Assert.False(game.Shows("GoOnButton"));
		World.Focus(true);
		// The game only loses the focus for a moment when it switches to full-screen mode.
		World.Focus(false);
		game.Wait(0.1);
		World.Focus(true);
		// A menu that reacted late to the short loss of focus would show up within this second.
		game.Wait(1);
		Assert.False(game.Shows("GoOnButton"));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void Switching_to_another_window_pauses_the_match_even_if_a_finger_points_at_a_skill()
	{
		using GameUnderTest game = new("match-menu-finger");
		game.Register("Ana");
		Archive.SetGuidLevel(GuidLevel.UseSkill);
		game.GoToMyShot();
		game.Until(() => ViewManager.Instance.IsWindowOpen(WindowID.Win_FingerGuid), "the finger");
		game.SaveScreenshot("finger", 1.2);
		World.Focus(false);
		game.Until(() => game.CanTap("GoOnButton"), "the menu", 5);
		game.SaveScreenshot("menu");
		var frame = FrameManager.Instance.FrameId;
		game.Wait(20);
		Assert.Equal(frame, FrameManager.Instance.FrameId);

		World.Focus(true);
		game.Tap("GoOnButton");
		game.Wait(1);
		game.SaveScreenshot("goes-on");
		Assert.True(FrameManager.Instance.FrameId > frame);
		Assert.True(ViewManager.Instance.IsWindowOpen(WindowID.Win_FingerGuid));
		game.Tap("SkillButton");
		game.Until(() => SkillManager.Instance.HasActiveSkills, "the skill", 1);
		Nothing.In(game.Errors);
	}

	/// <summary>A keeper has five seconds to use a skill. The match menu must pause this countdown.</summary>
	[Fact]
	public void The_match_menu_pauses_the_time_limit_for_using_a_keeper_skill()
	{
		using GameUnderTest game = new("match-menu-skills");
		game.Register("Ana");
		game.RestartWith(static player => player.Slots[0].KeepSkillId = (uint)SkillName.PlayerWall);
		game.PlayUntil(() => FrameManager.Instance.InBattle && Game.Instance.GameMode == E_GAME_MODE.EGM_GOALKEEPING
			&& game.CanTap("SkillButton"),
			"a round as the keeper with a skill");
		Keys.Push("Escape");
		game.Until(() => game.CanTap("GoOnButton"), "the menu");
		// Six seconds are longer than the limit of five, so a countdown that ran on behind the
		// menu would have expired before the skill button is needed again.
		game.Wait(6);
		game.Tap("GoOnButton");
		game.Until(() => game.CanTap("SkillButton"), "the skill buttons", 1);
		game.SaveScreenshot("goes-on", 0.2);
		Nothing.In(game.Errors);
	}

	/// <summary>The player opened the match menu while the result of the previous round was still visible.</summary>
	[Fact]
	public void The_next_round_waits_until_the_player_closes_the_match_menu()
	{
		using GameUnderTest game = new("match-menu-between");
		game.Register("Ana");
		var clock = FrameManager.Instance;
		game.PlayUntil(() => ViewManager.Instance.CurrentViewID == ViewID.RoundResultView, "the end of the first round");
		Keys.Push("Escape");
		game.Until(() => game.CanTap("GoOnButton"), "the menu");
		// The next round gets ready although the menu is open: InBattle turns true while
		// GoOnButton can still be tapped.
		game.Until(() => clock.InBattle && game.CanTap("GoOnButton"), "the next round behind the menu", 20);
		game.Wait(2);
		Assert.False(game.CanTap("EmotionBtn"));
		Assert.InRange(clock.FrameId, 0u, 2u);

		game.Tap("GoOnButton");
		game.Wait(1);
		Assert.True(clock.FrameId > 2);
		Nothing.In(game.Errors);
	}

	[Fact]
	public void The_match_menu_closes_when_a_replay_starts()
	{
		using GameUnderTest game = new("match-menu-replay");
		game.Register("Ana");
		game.PlayUntil(() => game.Shows("GameLogoAni(Clone)"), "the logo before a replay");
		Keys.Push("Escape");
		// The test doesn't tap GoOnButton, so the menu has to disappear without the player's help.
		game.Until(() => game.Shows("ReplayIndicator"), "the replay");
		game.Wait(0.5);
		Assert.False(game.Shows("GiveUpButton"));

		game.Until(() => FrameManager.Instance.InBattle && Game.Instance.GameType == GAME_TYPE.GAME_QUICK_START, "the next round");
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_decided_match_cannot_be_given_up()
	{
		using GameUnderTest game = new("match-menu-decided");
		game.Register("Ana");
		game.PlayUntil(() => ViewManager.Instance.CurrentViewID == ViewID.RoundResultView && VC_Result.IsDecided, "the last ball");
		Keys.Push("Escape");
		game.Until(() => game.CanTap("GoOnButton"), "the menu");
		game.SaveScreenshot("menu");
		// The button must still exist but be disabled. If it were missing, the test would fail
		// with a null reference instead.
		Assert.False(game.Find("GiveUpButton")!.Get<Button>()!.Interactable);
		// The menu is left open, so the result has to arrive without a tap on GoOnButton.
		game.Until(game.MatchIsOver, "the result");
		Nothing.In(game.Errors);
	}
}
