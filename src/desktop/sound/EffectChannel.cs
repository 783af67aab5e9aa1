using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Plays once. Its file is unpacked on another thread, so that a long one holds up no other.</summary>
/// <param name="owned">the samples go with it</param>
sealed class EffectChannel(Voice voice, Task<Samples> samples, bool owned) : Channel(voice)
{
	Sound? sound;
	float time;

	protected override bool Loaded => samples.IsCompleted;

	protected override float Peak => samples.IsCompletedSuccessfully ? samples.Result.PeakAround(time) : 0;

	protected override void Play(float volume)
	{
		sound = LoadSoundAlias(samples.GetAwaiter().GetResult().Sound);
		SetSoundVolume(sound.Value, volume);
		SetSoundPitch(sound.Value, Pitch);
		PlaySound(sound.Value);
	}

	protected override bool Continue(float volume, float seconds)
	{
		time += seconds * Pitch;
		SetSoundVolume(sound!.Value, volume);
		return IsSoundPlaying(sound.Value);
	}

	public override void Dispose()
	{
		if (sound is { } playing)
			UnloadSoundAlias(playing);
		if (owned)
			Samples.Release(samples);
	}
}
