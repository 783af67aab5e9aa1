/*
 * Checks which sounds start, stop or change their volume, by listening to Audio.Started and by
 * inspecting Audio.Voices. Sounds are played through SoundsManger, and the settings in Archive
 * decide whether they are audible.
 */
using Engine;
using ZT4.Client;

namespace Tests;

public class SoundTests
{
	[Fact]
	public void Playing_a_sound_again_restarts_it_unless_it_is_background_music()
	{
		using var game = new CoreUnderTest();
		var sounds = SoundsManger.Instance;
		List<string> started = [];
		void AddToStarted(Voice voice) => started.Add(voice.Clip.Name);
		Audio.Started += AddToStarted;

		sounds.Play(SoundID.Bg_Menu1, loop: true, isBg: true);
		sounds.Play(SoundID.Bg_Menu1, loop: true, isBg: true);
		sounds.Play(SoundID.Whistle);
		sounds.Play(SoundID.Whistle);
		sounds.Play(SoundID.Kick_Ball);
		// The repeated music is ignored, whereas the repeated whistle starts twice. Its second
		// start ends the first, so only one whistle voice is playing.
		Assert.Equal(["bg_menu1", "whistle", "whistle", "kick_ball"], started);
		Assert.True(sounds.IsSoundPlaying(SoundID.Kick_Ball));
		Assert.Single(Audio.Voices, v => v.Playing && v.Clip.Name == "whistle");

		sounds.Play(SoundID.Bg_Stadium, loop: true, isBg: true);
		Assert.False(sounds.IsSoundPlaying(SoundID.Bg_Menu1));
		Assert.Equal(SoundID.Bg_Stadium, sounds.CurrentBgSound);

		sounds.Play(SoundID.GameWin);
		// The winning sound halves the music's volume. It must be back at 1 while that sound is
		// still playing.
		Assert.Equal(0.5f, BackgroundVolume());
		game.Until(() => BackgroundVolume() == 1);
		Assert.True(sounds.IsSoundPlaying(SoundID.GameWin), "The background volume was only restored after the fanfare's echo");

		started.Clear();
		sounds.StopAllSounds();
		Archive.SetOpenBgMusic(false);
		Archive.SetOpenSoundEffect(false);
		sounds.Play(SoundID.Bg_Menu1, loop: true, isBg: true);
		sounds.Play(SoundID.Hint);
		Assert.Empty(started);
		Audio.Started -= AddToStarted;

		// Single throws unless exactly one looping voice is playing, so this also checks that
		// background sounds replace each other.
		static float BackgroundVolume() => Audio.Voices.Single(static v => v.Playing && v.Loop).Volume;
	}

	[Fact]
	public void Volume_changes_affect_sounds_that_are_already_playing()
	{
		using var game = new CoreUnderTest();
		var sounds = SoundsManger.Instance;
		Archive.SetOpenSoundEffect(false);
		// Switching off sound effects mutes the last two buses and leaves the first.
		Assert.Equal([1, 0, 0], Enum.GetValues<SoundBus>().Select(Archive.GetVolume));

		sounds.SetVolume(SoundBus.Crowd, 0.5f);
		sounds.Play(SoundID.Bg_Stadium, loop: true, isBg: true);
		sounds.Play(SoundID.Whistle);
		sounds.Play(SoundID.Success1, volume: 0.8f);
		// The crowd bus scales each sound's own volume: 0.8 * 0.5 = 0.4. The whistle is missing
		// because its bus is still muted.
		Assert.Equal([("bg_stadium", 0.5f), ("success1", 0.4f)], AudibleSounds());

		sounds.SetVolume(SoundBus.Crowd, 0);
		// The list is filtered by Playing and not by volume, so muted voices must not count as
		// playing.
		Assert.Empty(AudibleSounds());
		// Background sounds that start while the crowd is muted must be audible when its volume is raised again.
		sounds.Play(SoundID.Bg_Hush, loop: true, isBg: true);
		sounds.SetVolume(SoundBus.Crowd, 1);
		Assert.Contains(("bg_hush", 1), AudibleSounds());

		static (string, float)[] AudibleSounds() =>
			[.. Audio.Voices.Where(static v => v.Playing).Select(static v => (v.Clip.Name, v.Volume)).Order()];
	}
}
