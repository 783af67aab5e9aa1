/*
 * Checks how Archive stores tutorial progress and settings, and what survives a migration, a reset
 * or a restart. Each test starts a CoreUnderTest with an empty data folder, writes through Archive
 * or SavedSettings and reads the result back. Tests that depend on the player's identity set a
 * login message first.
 */
using Engine;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public class ArchiveTests
{
	[Fact]
	public void Tutorial_progress_saved_by_an_old_version_is_still_valid()
	{
		using var game = new CoreUnderTest();
		SavedSettings.Set("CompleteTask", 1);
		SavedSettings.Set("HaveShowLeagueGuide", 2);
		SavedSettings.Set("firstSkillShowTip", 5);
		Archive.MoveOldProgress();
		// The 2 arrives unchanged in slot 14, but none of these slots holds the 5 of
		// firstSkillShowTip. A missing slot would read as 0 and fail.
		Assert.Equal((1, 2, 1), (Slot(12), Slot(14), Slot(3)));
		Assert.Equal((0, 0, 0),
			(SavedSettings.GetInt("CompleteTask"), SavedSettings.GetInt("HaveShowLeagueGuide"), SavedSettings.GetInt("firstSkillShowTip")));
		Assert.True(Archive.GetCompleteTask());
		Assert.False(Archive.GetFirstOpenSkill());
		Assert.True(Archive.GetFirstOpenEquip());

		static int Slot(int slot) => DataCenter.Instance.Login.TryGetTutorialProgress(slot, 0);
	}

	[Theory]
	[InlineData(GuidLevel.GotoBuyChest, GuidLevel.SelectTourMatch)]
	[InlineData(GuidLevel.Over, GuidLevel.Over)]
	[InlineData(GuidLevel.None, GuidLevel.None)]
	public void Skipping_a_tutorial_step_has_no_effect_before_or_after_the_tutorial(GuidLevel savedLevel, GuidLevel expectedLevel)
	{
		using var game = new CoreUnderTest();
		Archive.SetGuidLevel(savedLevel);
		Archive.SkipToNextGuide();
		Assert.Equal(expectedLevel, Archive.GetGuidLevel());
	}

	[Theory]
	[InlineData("123_1", true)]
	[InlineData("123_2", false)]
	[InlineData("124_1", false)]
	[InlineData("123", false)]
	public void An_unfinished_career_tutorial_only_continues_for_the_same_player(string savedValue, bool continues)
	{
		using var game = new CoreUnderTest();
		DataCenter.Instance.SetLoginMsg(new LoginMsg { Id = 123 });
		// The value consists of a player ID, an underscore and a state. With player 123 logged in,
		// only "123_1" continues: "123_2" has another state, "124_1" another player and "123" no
		// state.
		Archive.SetNeedPVEGuide(savedValue);
		Assert.Equal(continues, Archive.GetNeedPVEGuide());
	}

	[Theory]
	[InlineData(4, true)]
	[InlineData(5, false)]
	public void Completing_the_career_tutorial_unlocks_career_mode(int step, bool isLocked)
	{
		using var game = new CoreUnderTest();
		DataCenter.Instance.SetLoginMsg(new LoginMsg { Id = 123 });
		Archive.SetNeedPVEGuide("123_1");
		// Step 5 completes the tutorial, so career mode is still locked after step 4.
		Archive.SetPVEGuide(step);
		Assert.Equal(isLocked, PVEManager.Instance.IsPVElocked());
	}

	[Fact]
	public void Resetting_the_saved_data_for_a_new_player_keeps_device_settings()
	{
		using var game = new CoreUnderTest();
		Archive.SetHasUserConsent(false);
		Archive.SetRegisteredFlag("token");
		TextManager.Instance.currentLangType = 3;
		Archive.SetGuideRound(2);
		Archive.SetVolume(SoundBus.Music, 0.3f);
		SavedSettings.Set(Archive.FullScreen, 1);
		Archive.ResetForNewPlayer();
		// Of the values set above, only the guide round belongs to the player and returns to 0.
		Assert.Equal((0.3f, 1), (Archive.GetVolume(SoundBus.Music), SavedSettings.GetInt(Archive.FullScreen)));
		Assert.False(Archive.HasUserConsent());
		Assert.Equal("token", Tool.GetDeviceID());
		Assert.Equal("Español", SavedSettings.GetText("LangType"));
		Assert.Equal(0, Archive.GetGuideRound());
	}

	[Fact]
	public void Settings_are_restored_after_a_restart()
	{
		using var game = new CoreUnderTest();
		Archive.SetOpenBgMusic(false);
		Archive.SetRegisteredFlag("token");
		game.Restart();
		Assert.False(Archive.GetOpenBgMusic());
		// Sound effects were not changed, so this shows that switching off the music leaves them
		// on.
		Assert.True(Archive.GetOpenSoundEffect());
		Assert.True(Archive.IsRegistered());
		Assert.Equal("token", Archive.GetThridId());
	}
}
