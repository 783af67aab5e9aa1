using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Plays a sound effect once. The file is decoded on another thread, so that a long effect doesn't delay other sounds.</summary>
/// <param name="ownsSamples">Whether to free the memory of the sound effect when it ends</param>
sealed class EffectChannel(Voice voice, Task<Samples> samples, bool ownsSamples) : Channel(voice)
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

	protected override bool UpdatePlayback(float volume, float seconds)
	{
		time += seconds * Pitch;
		SetSoundVolume(sound!.Value, volume);
		return IsSoundPlaying(sound.Value);
	}

	public override void Dispose()
	{
		if (sound is { } playing)
			UnloadSoundAlias(playing);
		if (ownsSamples)
			Samples.Release(samples);
	}
}
