/*
 * Plays sounds through the game's real mixer and examines the samples that arrive at the sound
 * device. A `SoundRecorder` supplies clips with constant levels, so a sample divided by
 * `ChannelVolume` gives the volume at that moment. Time only passes while `Record` runs, so
 * anything done between two recordings happens at an exact point. The helpers reduce a recording
 * to its peak, its largest jump or a duration, which the tests compare with narrow ranges.
 */
using Desktop;
using Engine;

namespace Tests;

/// <summary>Checks the samples that the game sends to the sound device.</summary>
public class SpeakerTests
{
	/// <summary>The volume that each stereo channel receives from a centred sound.</summary>
	const float ChannelVolume = 11 / 16f * Channel.Gain;

	static AudioClip ShippedClip(string name) => new(name, Path.Combine(ServerUnderTest.ContentFolder, "Audio", name + ".ogg"));

	static float Peak(IEnumerable<float> samples) => samples.Max(Math.Abs);

	/// <summary>
	/// Compares neighbouring samples, because a click is a sudden step in the signal. For 0, 0.5,
	/// 0.2 the result is 0.5.
	/// </summary>
	static float LargestJump(float[] samples) => Peak(samples.Zip(samples.Skip(1), (a, b) => b - a));

	/// <summary>
	/// Counts matching samples wherever they are, so they needn't be adjacent. For example, 24000
	/// matches are 0.5 seconds.
	/// </summary>
	static float SecondsWhere(float[] samples, Func<float, bool> condition) => samples.Count(condition) / (float)SoundRecorder.SampleRate;

	[Fact]
	public void The_crowd_sound_loops_without_an_audible_gap_or_click()
	{
		using var recorder = new SoundRecorder();
		var crowd = ShippedClip("bg_stadium");
		Audio.Play(crowd, loop: true);
		var recording = recorder.Record(crowd.Length + 1.5f);
		var loopLength = (int)Math.Round((double)crowd.Length * SoundRecorder.SampleRate);
		// The recording may begin with silence, so positions are counted from the first sample
		// that isn't zero.
		var start = Array.FindIndex(recording, s => s != 0);

		// Takes one second from the same position in two consecutive loops. If the loop were too
		// long or too short by even a few samples, their difference would exceed the limit.
		var (firstLoop, secondLoop) = (recording.AsSpan(start + 100, SoundRecorder.SampleRate).ToArray(),
			recording.AsSpan(start + 100 + loopLength, SoundRecorder.SampleRate).ToArray());
		// The lower limit makes sure that a silent recording can't pass the comparisons below.
		Assert.InRange(Peak(firstLoop), 0.03f, 0.3f);
		Assert.InRange(Peak(firstLoop.Zip(secondLoop, (a, b) => a - b)), 0, 0.001f);
		Assert.InRange(LargestJump(recording[(start + loopLength - 100)..(start + loopLength + 100)]), 0, LargestJump(firstLoop));
	}

	[Fact]
	public void Music_fades_in_and_out()
	{
		using var recorder = new SoundRecorder();
		const float FullLevel = 0.4f * ChannelVolume;
		var voice = Audio.Play(recorder.CreateConstantClip(0.4f, 0.25f), loop: true, fadeTime: 1);
		var fadeIn = recorder.Record(2);
		voice.Stop();
		var fadeOut = recorder.Record(2);

		foreach (var fade in (float[][])[fadeIn, fadeOut])
		{
			// A linear fade of one second spends 0.8 seconds between 10% and 90% of the full
			// level.
			Assert.InRange(SecondsWhere(fade, s => s is > FullLevel * 0.1f and < FullLevel * 0.9f), 0.7f, 0.9f);
			Assert.InRange(LargestJump(fade), 0, FullLevel / 15);
		}
		Assert.Equal(FullLevel, fadeIn[^1], 0.005f);
		Assert.Equal(0, fadeOut[^1]);
	}

	[Fact]
	public void Music_continues_where_it_was_stopped()
	{
		using var recorder = new SoundRecorder();
		// The first second has the level 0.2 and the next one 0.4. The tune is stopped after about
		// 1.3 seconds, so 0.3 seconds after resuming it must still be at 0.4. From the beginning,
		// it would be at 0.2.
		var tune = recorder.CreateStepClip(1, 0.2f, 0.4f);
		var voice = Audio.Play(tune, loop: true);
		Assert.Equal(0.2f * ChannelVolume, recorder.Record(0.3f)[^1], 0.005f);
		recorder.Record(1);
		voice.Stop();
		recorder.Record(0.2f);

		Audio.Play(tune, loop: true);
		Assert.Equal(0.4f * ChannelVolume, recorder.Record(0.3f)[^1], 0.005f);
	}

	[Fact]
	public void A_sound_effect_starts_immediately_and_stops_without_an_audible_click()
	{
		using var recorder = new SoundRecorder();
		const float FullLevel = 0.7f * ChannelVolume;
		var effect = recorder.CreateConstantClip(0.7f, 0.5f);
		Audio.Play(effect);
		var recording = recorder.Record(1);
		// `FindIndex` returns -1 if the sound never plays, which the lower limit rejects.
		Assert.InRange(Array.FindIndex(recording, s => s > FullLevel / 2), 0, SoundRecorder.SampleRate / 10);
		Assert.Equal(0.5f, SecondsWhere(recording, s => s > FullLevel * 0.99f), 0.005f);

		var secondSound = Audio.Play(effect);
		recorder.Record(0.2f);
		secondSound.Stop();
		var afterStop = recorder.Record(0.2f);
		// Cutting the sound off at once would cause a jump of the full level, so the limit of 70%
		// requires at least a short fade.
		Assert.InRange(LargestJump(afterStop), 0, FullLevel * 0.7f);
		Assert.Equal(0, afterStop[^1]);
	}

	[Fact]
	public void Many_simultaneous_sound_effects_do_not_cause_clipping()
	{
		using var recorder = new SoundRecorder();
		Audio.Play(recorder.CreateConstantClip(0.4f, 1), loop: true);
		foreach (var name in (string[])["kick_ball", "ball_hit_bar", "ball_hit_net", "gk_save_ball1", "gk_save_ball2", "hit_fireball", "success1"])
			Audio.Play(ShippedClip(name));
		Audio.Play(recorder.CreateConstantClip(0.9f, 0.5f));
		var recording = recorder.Record(8);
		// The peak must stay below 1, where samples would be clipped. At the end, the loop must be
		// back at its own volume and not remain turned down.
		Assert.InRange(Peak(recording), 0.3f, 0.99f);
		Assert.Equal(0.4f * ChannelVolume, recording[^1], 0.005f);
	}

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void A_damaged_sound_file_does_not_interrupt_other_sounds(bool loop)
	{
		using var recorder = new SoundRecorder();
		var validFile = File.ReadAllBytes(ShippedClip("success1").File);
		// Finds the first Ogg page that starts after byte 100. `IndexOf` counts from the start of
		// the slice, so the 100 is added again.
		var audioStart = 100 + validFile.AsSpan(100).IndexOf("OggS"u8);
		// Covers a missing file, an empty one, three that are cut off at different places, one
		// with 4096 bytes set to zero and one with a single inverted byte. The last clip below is
		// a valid Ogg file with the wrong extension.
		byte[]?[] damaged = [null, [], validFile[..40], validFile[..audioStart], validFile[..^100],
			[.. validFile[..audioStart], .. new byte[4096], .. validFile[(audioStart + 4096)..]],
			[.. validFile[..9000], (byte)~validFile[9000], .. validFile[9001..]]];
		AudioClip[] clips = [.. damaged.Select(content => recorder.CreateClip("ogg", content)), recorder.CreateClip("wav", validFile)];

		Audio.Play(recorder.CreateConstantClip(0.4f, 1), loop: true);
		// Every clip is played twice, but its problem may be logged only once, as `Assert.Single`
		// checks at the end.
		foreach (var clip in clips.Concat(clips))
		{
			var voice = Audio.Play(clip, loop);
			recorder.Record(0.5f);
			voice.Stop();
		}
		Assert.Equal(0.4f * ChannelVolume, recorder.Record(1)[^1], 0.005f);
		Assert.All(clips, clip => Assert.Single(recorder.LoggedTexts, line => line.StartsWith("Playing") && line.Contains(clip.File)));
	}

	[Fact]
	public void All_sound_files_of_the_game_are_intact() =>
		Assert.All(Directory.GetFiles(Path.Combine(ServerUnderTest.ContentFolder, "Audio")), OggFile.Check);

	[Fact]
	public void A_missing_sound_device_is_logged_once()
	{
		using var recorder = new SoundRecorder(hasDevice: false);
		Assert.Equal(["No sound device found. The game will be silent."], recorder.LoggedTexts);
	}
}
