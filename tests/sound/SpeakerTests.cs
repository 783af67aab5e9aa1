using Desktop;
using Engine;

namespace Tests;

/// <summary>Checks the samples that the game sends to the sound device.</summary>
public class SpeakerTests
{
	/// <summary>The volume that each stereo channel receives from a centred sound.</summary>
	const float Side = 11 / 16f * Channel.Gain;

	static AudioClip Shipped(string name) => new(name, Path.Combine(ServerUnderTest.ContentFolder, "Audio", name + ".ogg"));

	static float Peak(IEnumerable<float> samples) => samples.Max(Math.Abs);

	static float LargestJump(float[] samples) => Peak(samples.Zip(samples.Skip(1), (a, b) => b - a));

	static float Seconds(float[] samples, Func<float, bool> which) => samples.Count(which) / (float)SoundRecorder.Rate;

	[Fact]
	public void The_crowd_sound_loops_without_an_audible_gap_or_click()
	{
		using var recorder = new SoundRecorder();
		var crowd = Shipped("bg_stadium");
		Audio.Play(crowd, loop: true);
		var recording = recorder.Record(crowd.Length + 1.5f);
		var round = (int)Math.Round((double)crowd.Length * SoundRecorder.Rate);
		var start = Array.FindIndex(recording, s => s != 0);

		var (first, second) = (recording.AsSpan(start + 100, SoundRecorder.Rate).ToArray(),
			recording.AsSpan(start + 100 + round, SoundRecorder.Rate).ToArray());
		Assert.InRange(Peak(first), 0.03f, 0.3f);
		Assert.InRange(Peak(first.Zip(second, (a, b) => a - b)), 0, 0.001f);
		Assert.InRange(LargestJump(recording[(start + round - 100)..(start + round + 100)]), 0, LargestJump(first));
	}

	[Fact]
	public void Music_fades_in_and_out()
	{
		using var recorder = new SoundRecorder();
		const float Full = 0.4f * Side;
		var voice = Audio.Play(recorder.CreateLevel(0.4f, 0.25f), loop: true, fade: 1);
		var coming = recorder.Record(2);
		voice.Stop();
		var going = recorder.Record(2);

		foreach (var fade in (float[][])[coming, going])
		{
			Assert.InRange(Seconds(fade, s => s is > Full * 0.1f and < Full * 0.9f), 0.7f, 0.9f);
			Assert.InRange(LargestJump(fade), 0, Full / 15);
		}
		Assert.Equal(Full, coming[^1], 0.005f);
		Assert.Equal(0, going[^1]);
	}

	[Fact]
	public void Music_continues_where_it_was_stopped()
	{
		using var recorder = new SoundRecorder();
		var tune = recorder.CreateLevels(1, 0.2f, 0.4f);
		var voice = Audio.Play(tune, loop: true);
		Assert.Equal(0.2f * Side, recorder.Record(0.3f)[^1], 0.005f);
		recorder.Record(1);
		voice.Stop();
		recorder.Record(0.2f);

		Audio.Play(tune, loop: true);
		Assert.Equal(0.4f * Side, recorder.Record(0.3f)[^1], 0.005f);
	}

	[Fact]
	public void A_sound_effect_starts_immediately_and_stops_without_an_audible_click()
	{
		using var recorder = new SoundRecorder();
		const float Full = 0.7f * Side;
		var effect = recorder.CreateLevel(0.7f, 0.5f);
		Audio.Play(effect);
		var whole = recorder.Record(1);
		Assert.InRange(Array.FindIndex(whole, s => s > Full / 2), 0, SoundRecorder.Rate / 10);
		Assert.Equal(0.5f, Seconds(whole, s => s > Full * 0.99f), 0.005f);

		var again = Audio.Play(effect);
		recorder.Record(0.2f);
		again.Stop();
		var rest = recorder.Record(0.2f);
		Assert.InRange(LargestJump(rest), 0, Full * 0.7f);
		Assert.Equal(0, rest[^1]);
	}

	[Fact]
	public void Many_simultaneous_sound_effects_do_not_cause_clipping()
	{
		using var recorder = new SoundRecorder();
		Audio.Play(recorder.CreateLevel(0.4f, 1), loop: true);
		foreach (var name in (string[])["kick_ball", "ball_hit_bar", "ball_hit_net", "gk_save_ball1", "gk_save_ball2", "hit_fireball", "success1"])
			Audio.Play(Shipped(name));
		Audio.Play(recorder.CreateLevel(0.9f, 0.5f));
		var recording = recorder.Record(8);
		Assert.InRange(Peak(recording), 0.3f, 0.99f);
		Assert.Equal(0.4f * Side, recording[^1], 0.005f);
	}

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void A_damaged_sound_file_does_not_interrupt_other_sounds(bool loop)
	{
		using var recorder = new SoundRecorder();
		var good = File.ReadAllBytes(Shipped("success1").File);
		var firstSound = 100 + good.AsSpan(100).IndexOf("OggS"u8);
		byte[]?[] damaged = [null, [], good[..40], good[..firstSound], good[..^100],
			[.. good[..firstSound], .. new byte[4096], .. good[(firstSound + 4096)..]], [.. good[..9000], (byte)~good[9000], .. good[9001..]]];
		AudioClip[] clips = [.. damaged.Select(content => recorder.CreateClip("ogg", content)), recorder.CreateClip("wav", good)];

		Audio.Play(recorder.CreateLevel(0.4f, 1), loop: true);
		foreach (var clip in clips.Concat(clips))
		{
			var voice = Audio.Play(clip, loop);
			recorder.Record(0.5f);
			voice.Stop();
		}
		Assert.Equal(0.4f * Side, recorder.Record(1)[^1], 0.005f);
		Assert.All(clips, clip => Assert.Single(recorder.LoggedTexts, line => line.StartsWith("Playing") && line.Contains(clip.File)));
	}

	[Fact]
	public void All_sound_files_of_the_game_are_intact() =>
		Assert.All(Directory.GetFiles(Path.Combine(ServerUnderTest.ContentFolder, "Audio")), OggFile.Check);

	[Fact]
	public void A_missing_sound_device_is_logged_once()
	{
		using var recorder = new SoundRecorder(device: false);
		Assert.Equal(["No sound device found. The game will be silent."], recorder.LoggedTexts);
	}
}
