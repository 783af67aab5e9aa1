using Engine;
using ZT4.Client;

namespace Tests;

public class SoundTests
{
	[Fact]
	public void One_track_plays_behind_effects_that_begin_again()
	{
		using var game = new CoreUnderTest();
		var sounds = SoundsManger.Instance;
		List<string> started = [];
		void Hear(Voice voice) => started.Add(voice.Clip.Name);
		Audio.Started += Hear;

		sounds.Play(SoundID.Bg_Menu1, loop: true, isBg: true);
		sounds.Play(SoundID.Bg_Menu1, loop: true, isBg: true);
		sounds.Play(SoundID.Whistle);
		sounds.Play(SoundID.Whistle);
		sounds.Play(SoundID.Kick_Ball);
		Assert.Equal(["bg_menu1", "whistle", "whistle", "kick_ball"], started);
		Assert.True(sounds.IsSoundPlaying(SoundID.Kick_Ball));
		Assert.Single(Audio.Voices, v => v.Playing && v.Clip.Name == "whistle");

		sounds.Play(SoundID.Bg_Stadium, loop: true, isBg: true);
		Assert.False(sounds.IsSoundPlaying(SoundID.Bg_Menu1));
		Assert.Equal(SoundID.Bg_Stadium, sounds.CurrentBgSound);

		sounds.Play(SoundID.GameWin);
		Assert.Equal(0.35f, Background());
		game.Until(() => Background() == 1);
		Assert.False(sounds.IsSoundPlaying(SoundID.GameWin));

		started.Clear();
		sounds.StopAllSounds();
		Archive.SetOpenBgMusic(false);
		Archive.SetOpenSoundEffect(false);
		sounds.Play(SoundID.Bg_Menu1, loop: true, isBg: true);
		sounds.Play(SoundID.Hint);
		Assert.Empty(started);
		Audio.Started -= Hear;

		static float Background() => Audio.Voices.Single(static v => v.Playing && v.Loop).Volume;
	}
}
