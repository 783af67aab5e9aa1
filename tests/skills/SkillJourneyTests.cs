/*
 * Plays through the skill page and the use of skills in a match as a player would, with taps on
 * the screen. Each test starts its own game and registers Ana; where a special state is needed,
 * RestartWith changes the stored player before the game goes on. Until waits for a condition,
 * since taps take effect only after some time, and the managers of the client are then asked for
 * the result.
 */
using Engine;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public class SkillJourneyTests
{
	[Fact]
	public void A_new_skill_can_be_bought_and_used_in_the_next_match()
	{
		using var game = new GameUnderTest("skills");
		game.Register("Ana");
		game.UnlockEverything();

		game.Tap("PowerButton");
		game.Until(() => game.CanTap("BackButton"), "the skills");
		game.SaveScreenshot("skills");
		game.TapSkill(SkillName.Smoke);
		game.SaveScreenshot("smoke");
		game.Tap("ShopButton");
		game.SaveScreenshot("bought");
		game.TakeGifts();
		Assert.Equal(3, SkillManager.Instance.GetSkillInfo((uint)SkillName.Smoke)!.OwnedCount);
		game.SaveScreenshot("equip");
		game.Tap("SelectButton");
		// Slots are counted from 0, so 1 is the second.
		game.Until(() => SkillManager.Instance.OnGroove((uint)SkillName.Smoke, GrooveType.ShootGroove) == 1, "the smoke in the second slot");
		game.SaveScreenshot("flies", 0.15);
		game.Wait(1);
		game.TapSkill(SkillName.Smoke);
		game.Tap("UpButton");
		game.Until(() => SkillManager.Instance.GetSkillInfo((uint)SkillName.Smoke)!.SkillLevel == 2, "the second level");
		game.SaveScreenshot("raised", 0.9);
		game.Tap("BackButton");
		game.ToHub();

		game.GoToMyShot();
		game.SaveScreenshot("bar");
		// The reference for both comparisons below: the value must differ from it while the smoke
		// is active and equal it again after the round.
		var before = GameConfigurations.Instance.GetOppConfig<float>("RobAccuracyOffsetBySkill");
		game.TapSkillButton(SkillName.Smoke);
		game.Until(() => SkillManager.Instance.IsUsingSkill(SkillName.Smoke), "smoke");
		Assert.NotEqual(before, GameConfigurations.Instance.GetOppConfig<float>("RobAccuracyOffsetBySkill"));
		game.SaveScreenshot("used", 0.4);
		game.Until(() => SkillManager.Instance.GetSkillInfo((uint)SkillName.Smoke)!.OwnedCount == 2, "one skill less");
		game.Swipe(0.25, new(597, 141), new(770, 455));
		game.Until(() => !SkillManager.Instance.IsUsingSkill(SkillName.Smoke), "the end of the round");
		Assert.Equal(before, GameConfigurations.Instance.GetOppConfig<float>("RobAccuracyOffsetBySkill"));
		Nothing.In(game.Errors);
	}

	/// <summary>The replay ends the skill and immediately starts it again.</summary>
	[Fact]
	public void A_goal_shrunk_by_a_skill_has_its_normal_size_after_the_replay()
	{
		using var game = new GameUnderTest("skill-replay");
		game.Register("Ana");
		var (clock, goal) = (FrameManager.Instance, Goal.GetGoal()!);
		// Taken before any match, while no skill can have changed the goal.
		var normalSize = (goal.MinEdge, goal.MaxEdge);
		// The robot's goals are replayed, too, and Ana doesn't score in every match. Play until one of her goals is replayed.
		for (var scored = false; !scored;)
		{
			game.ToHub();
			// The match ends either with a replay of Ana's goal or at the result screen. In the
			// second case, scored stays false and the loop plays another match.
			game.PlayUntil(() =>
			{
				// Hands the client a skill message as if it came from the opponent. It arrives at
				// frame 30 and is meant for frame 33, so it is still ahead of the clock.
				if (clock is { InBattle: true, Replaying: false, FrameId: 30 } && Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING)
					RobotServerAgent.Instance.ReceiveOppMsg(new UseSkillMsg { SkillId = (int)SkillName.ShrinkGoal, SkillLevel = 1, FrameId = 33 });
				// The replay indicator also appears for the robot's goals. Only in shooting mode
				// is the goal Ana's.
				scored = game.Shows("ReplayIndicator") && Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING;
				return scored || ViewManager.Instance.CurrentViewID == ViewID.ResultView;
			}, "the replay of her goal");
		}
		// The skill must be active in the replay too, or the check after it would prove nothing
		// about restoring the size.
		Assert.NotEqual(normalSize, (goal.MinEdge, goal.MaxEdge));
		game.SaveScreenshot("smaller", 0.3);
		game.Until(() => clock is { InBattle: true, Replaying: false }, "the next round");
		Assert.Equal(normalSize, (goal.MinEdge, goal.MaxEdge));
		Nothing.In(game.Errors);
	}

	[Fact]
	public void A_new_skill_has_a_badge_until_the_player_opens_its_tab()
	{
		const int None = 0, OnlyKeeping = 2;
		using var game = new GameUnderTest("skill-marks");
		game.Register("Ana");
		game.RestartWith(static player => player.Stadium = 7);
		// Only the tab for shooting is seen on this visit. The badge for keeping must therefore
		// survive it, and also the next visit of the same kind, until the keeping tab is opened.
		VisitSkillPage(keeping: false);
		game.UnlockEverything();
		Assert.Equal(OnlyKeeping, Tips.Instance.HaveNewSkillT());
		VisitSkillPage(keeping: false);
		Assert.Equal(OnlyKeeping, Tips.Instance.HaveNewSkillT());
		VisitSkillPage(keeping: true);
		Assert.Equal(None, Tips.Instance.HaveNewSkillT());

		void VisitSkillPage(bool keeping)
		{
			game.Tap("PowerButton");
			game.Until(() => game.CanTap("BackButton"), "the skills");
			// The page doesn't open on the keeping tab, so that has to be chosen. Tabs are counted
			// from 0.
			if (keeping)
				game.OpenTab(1);
			game.Tap("BackButton");
			game.ToHub();
		}
	}

	[Fact]
	public void If_all_skill_slots_are_full_the_player_chooses_a_skill_to_replace()
	{
		using var game = new GameUnderTest("skill-makes-way");
		game.Register("Ana");
		game.UnlockEverything();
		game.RestartWith(static player =>
		{
			// Fills all three slots, so that there is no free one for the smoke, which the player
			// owns but hasn't equipped.
			SkillName[] worn = [SkillName.PowerBall, SkillName.BannaBall, SkillName.Tomato];
			for (var i = 0; i < worn.Length; i++)
				player.Slots[i].ShootSkillId = (uint)worn[i];
			player.Skills[(uint)SkillName.Smoke] = new() { SkillId = (uint)SkillName.Smoke, SkillLevel = 1, OwnedCount = 2 };
		});

		game.Tap("PowerButton");
		game.Until(() => game.CanTap("BackButton"), "the skills");
		game.TapSkill(SkillName.Smoke);
		game.Tap("SelectButton");
		game.Wait(0.5);
		game.SaveScreenshot("which");
		// Selects the second slot, which holds BannaBall. Inactive slot views are passed over,
		// because a touch must land on a visible one.
		var slot = World.All<VC_SkillGroove>().First(static g => g is { Active: true, groovePos: 1 });
		game.Touch(GameUnderTest.CenterOf(slot.Node.FindChildRecursive("SkillIcon")!));
		game.Until(() => SkillManager.Instance.OnGroove((uint)SkillName.Smoke, GrooveType.ShootGroove) == 1, "the smoke in the second slot");
		// The smoke must replace the old skill, not share the slot with it.
		Assert.Equal(SkillManager.grooveNoSkill, SkillManager.Instance.OnGroove((uint)SkillName.BannaBall, GrooveType.ShootGroove));
		Nothing.In(game.Errors);
	}

	/// <summary>
	/// The two cases lie on either side of the price: 300 coins are just enough, and 299 are one
	/// too few.
	/// </summary>
	[Theory]
	[InlineData(300, true)]
	[InlineData(299, false)]
	public void Clicking_a_used_up_skill_buys_it_again_if_the_player_has_enough_coins(uint coins, bool canAfford)
	{
		using var game = new GameUnderTest($"skill-for-{coins}");
		game.Register("Ana");
		game.RestartWith(player =>
		{
			player.Coins = coins;
			// The skill stays in its slot with none left, so its button shows a price.
			player.Skills[(uint)SkillName.PowerBall].OwnedCount = 0;
			player.Slots[0].ShootSkillId = (uint)SkillName.PowerBall;
		});

		game.GoToMyShot();
		game.SaveScreenshot("price");
		Assert.True(game.Shows("CostText"));
		game.TapSkillButton(SkillName.PowerBall);
		game.SaveScreenshot("tapped", 0.5);
		Assert.Equal(!canAfford, game.Shows("SkillCoinNotEnoughImage"));
		Assert.Equal(canAfford, SkillManager.Instance.IsUsingSkill(SkillName.PowerBall));
		// After the purchase, no coins remain and the count is 2, taken while the skill is already
		// in use. Without enough coins, both values stay as they were.
		Assert.Equal((canAfford ? 0 : coins, canAfford ? 2 : 0),
			(DataCenter.Instance.MyPlayerMsg!.BasicData.CoinCount, SkillManager.Instance.GetSkillInfo((uint)SkillName.PowerBall)!.OwnedCount));
		// The purchase must not change the coins that count as gained in this session.
		Assert.Equal(0, Game.Instance.Session.CoinsGained);
	}

	[Fact]
	public void Watching_a_video_gives_free_skills()
	{
		using var game = new GameUnderTest("skill-film");
		game.Register("Ana");
		game.Tap("PowerButton");
		var before = SkillManager.Instance.GetSkillCount();
		game.Tap("PlayButton");
		game.SaveScreenshot("film");
		// The gift can show itself in either of two ways, so the test accepts whichever comes
		// first.
		game.Until(() => game.CanTap("OKButton") || game.Shows("RewardWord(Clone)"), "the gift");
		game.SaveScreenshot("gift");
		game.TakeGifts();
		game.Wait(1);
		Assert.Equal(before + 3, SkillManager.Instance.GetSkillCount());
		game.SaveScreenshot("wait");
		// Straight after a video, the next one must not be on offer yet.
		Assert.False(game.CanTap("OfferText"));

		// If the system clock is set back, the player mustn't have to wait until the stored time.
		((ServerClock)Clock.Provider).Set(Clock.Utc.AddDays(-1));
		// The page is left and opened again after the clock has been set back, and the video must
		// then be available.
		game.Tap("BackButton");
		game.ToHub();
		game.Tap("PowerButton");
		game.Until(() => game.CanTap("PlayButton"), "the next video");
	}

	[Fact]
	public void Videos_for_free_skills_are_available_again_at_midnight()
	{
		using var game = new GameUnderTest("skill-films-midnight");
		game.Register("Ana");
		// Six videos already watched use up the day's supply. The clock is then set to 15 seconds
		// before the reset, so the test sees both the countdown and the new day.
		game.RestartWith(static player => player.Today.Counts["ad 1"] = 6);
		((ServerClock)Clock.Provider).Set(DateTimeOffset.FromUnixTimeSeconds(AdsManager.Instance.GetAdsNextResetTime(AdsManager.SkillAdsId) - 15));
		game.ToHub();
		game.Tap("PowerButton");
		// Seeing the countdown first proves that the videos really were used up, so the 6 awaited
		// next must come from the reset.
		game.Until(() => game.Shows("ResetTimeCountDown"), "the wait for midnight");
		game.Until(() => game.Find("AdsCountText")!.Get<Text>()!.Value == "6" && game.CanTap("PlayButton"), "the new videos after midnight", 60);
		game.SaveScreenshot("new-day");
	}

	[Fact]
	public void A_player_without_equipped_skills_is_shown_how_to_equip_the_first_two()
	{
		using var game = new GameUnderTest("skill-guide");
		game.Register("Ana");
		// An id of 0 leaves a slot empty. Both kinds of skill are removed from the first slot, as
		// the tutorial fills one after the other.
		game.RestartWith(static player => (player.Slots[0].ShootSkillId, player.Slots[0].KeepSkillId) = (0, 0));
		DataCenter.Instance.MyPlayerMsg!.BasicData.LastCartasLevelId = 1;
		// Set before the switch, so that the skill page opens with this tutorial step already
		// current.
		Archive.SetGuidLevel(GuidLevel.SelectSkill);
		ViewManager.Instance.SwitchView(ViewID.SkillView);

		foreach (var (skill, slotType) in new[] { (SkillName.BannaBall, GrooveType.ShootGroove), (SkillName.PlayerWall, GrooveType.KeepGroove) })
		{
			game.Tap("GuideButton");
			game.Until(() => !game.Shows("Win_PromptBox(Clone)"), "the end of the text");
			// The second skill is for keeping and is listed on the other tab, which must be opened
			// before its card can be tapped.
			if (slotType == GrooveType.KeepGroove)
				World.All<TabPageController>().Single().TaptabButton(1);
			game.Wait(0.3);
			game.TapSkill(skill);
			game.SaveScreenshot("card");
			game.Tap("SelectButton");
			// Both skills go to position 0, as each kind has its own place in a slot.
			game.Until(() => SkillManager.Instance.OnGroove((uint)skill, slotType) == 0, $"{skill} in its slot");
		}
		game.Until(() => Archive.GetGuidLevel() == GuidLevel.UseSkill, "the end of the tutorial step");
		game.Tap("BackButton");
		game.ToHub();
		Nothing.In(game.Errors);
	}
}
