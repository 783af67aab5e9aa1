using Desktop;
using Engine;

namespace Tests;

/// <summary>What really leaves for the sound device.</summary>
public class SpeakerTests
{
	/// <summary>What one side gets of a sound in the middle.</summary>
	const float Side = 11 / 16f * Channel.Gain;

	static AudioClip Shipped(string name) => new(name, Path.Combine(ServerUnderTest.ContentFolder, "Audio", name + ".ogg"));

	static float Peak(IEnumerable<float> samples) => samples.Max(Math.Abs);

	static float LargestJump(float[] samples) => Peak(samples.Zip(samples.Skip(1), (a, b) => b - a));

	static float Seconds(float[] samples, Func<float, bool> which) => samples.Count(which) / (float)Ear.Rate;

	[Fact]
	public void The_crowd_goes_round_without_losing_a_sample_and_without_a_click()
	{
		using var ear = new Ear();
		var crowd = Shipped("bg_stadium");
		Audio.Play(crowd, loop: true);
		var heard = ear.Listen(crowd.Length + 1.5f);
		var round = (int)Math.Round((double)crowd.Length * Ear.Rate);
		var begin = Array.FindIndex(heard, s => s != 0);

		var (first, second) = (heard.AsSpan(begin + 100, Ear.Rate).ToArray(), heard.AsSpan(begin + 100 + round, Ear.Rate).ToArray());
		Assert.InRange(Peak(first), 0.03f, 0.3f);
		Assert.InRange(Peak(first.Zip(second, (a, b) => a - b)), 0, 0.001f);
		Assert.InRange(LargestJump(heard[(begin + round - 100)..(begin + round + 100)]), 0, LargestJump(first));
	}

	[Fact]
	public void Music_comes_and_goes_over_its_fade()
	{
		using var ear = new Ear();
		const float Full = 0.4f * Side;
		var voice = Audio.Play(ear.Level(0.4f, 0.25f), loop: true, fade: 1);
		var coming = ear.Listen(2);
		voice.Stop();
		var going = ear.Listen(2);

		foreach (var way in (float[][])[coming, going])
		{
			Assert.InRange(Seconds(way, s => s is > Full * 0.1f and < Full * 0.9f), 0.7f, 0.9f);
			Assert.InRange(LargestJump(way), 0, Full / 15);
		}
		Assert.Equal(Full, coming[^1], 0.005f);
		Assert.Equal(0, going[^1]);
	}

	[Fact]
	public void Music_goes_on_where_it_was_left()
	{
		using var ear = new Ear();
		var tune = ear.Levels(1, 0.2f, 0.4f);
		var voice = Audio.Play(tune, loop: true);
		Assert.Equal(0.2f * Side, ear.Listen(0.3f)[^1], 0.005f);
		ear.Listen(1);
		voice.Stop();
		ear.Listen(0.2f);

		Audio.Play(tune, loop: true);
		Assert.Equal(0.4f * Side, ear.Listen(0.3f)[^1], 0.005f);
	}

	[Fact]
	public void An_effect_comes_at_once_plays_to_its_end_and_can_be_stopped_without_a_click()
	{
		using var ear = new Ear();
		const float Full = 0.7f * Side;
		var effect = ear.Level(0.7f, 0.5f);
		Audio.Play(effect);
		var whole = ear.Listen(1);
		Assert.InRange(Array.FindIndex(whole, s => s > Full / 2), 0, Ear.Rate / 10);
		Assert.Equal(0.5f, Seconds(whole, s => s > Full * 0.99f), 0.005f);

		var again = Audio.Play(effect);
		ear.Listen(0.2f);
		again.Stop();
		var rest = ear.Listen(0.2f);
		Assert.InRange(LargestJump(rest), 0, Full * 0.7f);
		Assert.Equal(0, rest[^1]);
	}

	[Fact]
	public void Effects_that_pile_up_do_not_clip_and_the_music_comes_back_after_them()
	{
		using var ear = new Ear();
		Audio.Play(ear.Level(0.4f, 1), loop: true);
		foreach (var name in (string[])["kick_ball", "ball_hit_bar", "ball_hit_net", "gk_save_ball1", "gk_save_ball2", "hit_fireball", "success1"])
			Audio.Play(Shipped(name));
		Audio.Play(ear.Level(0.9f, 0.5f));
		var heard = ear.Listen(8);
		Assert.InRange(Peak(heard), 0.3f, 0.99f);
		Assert.Equal(0.4f * Side, heard[^1], 0.005f);
	}

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void A_damaged_file_is_named_once_and_the_others_play_on(bool loop)
	{
		using var ear = new Ear();
		var good = File.ReadAllBytes(Shipped("success1").File);
		var firstSound = 100 + good.AsSpan(100).IndexOf("OggS"u8);
		byte[]?[] damaged = [null, [], good[..40], good[..firstSound], good[..^100], [.. good[..firstSound], .. new byte[4096], .. good[(firstSound + 4096)..]], [.. good[..9000], (byte)~good[9000], .. good[9001..]]];
		AudioClip[] clips = [.. damaged.Select(content => ear.Clip("ogg", content)), ear.Clip("wav", good)];

		Audio.Play(ear.Level(0.4f, 1), loop: true);
		foreach (var clip in clips.Concat(clips))
		{
			var voice = Audio.Play(clip, loop);
			ear.Listen(0.5f);
			voice.Stop();
		}
		Assert.Equal(0.4f * Side, ear.Listen(1)[^1], 0.005f);
		Assert.All(clips, clip => Assert.Single(ear.Logged, line => line.StartsWith("Playing") && line.Contains(clip.File)));
	}

	[Fact]
	public void All_shipped_sounds_are_whole() => Assert.All(Directory.GetFiles(Path.Combine(ServerUnderTest.ContentFolder, "Audio")), OggFile.Check);

	[Fact]
	public void A_machine_without_sound_is_told_so_in_one_line()
	{
		using var ear = new Ear(device: false);
		Assert.Equal(["No sound device found. The game will be silent."], ear.Logged);
	}
}
