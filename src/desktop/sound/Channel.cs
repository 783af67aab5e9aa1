using Base;
using Engine;

namespace Desktop;

/// <summary>Plays one of the engine's sounds on the sound device.</summary>
abstract class Channel(Voice voice) : IDisposable
{
	/// <summary>The minimum duration of a fade-out, in seconds. A sound that stops abruptly would click.</summary>
	const float MinFadeTime = 0.06f;

	/// <summary>How long the volume takes to change from 0 to 1 when the game adjusts it, in seconds.</summary>
	const float VolumeChangeTime = 0.4f;

	/// <summary>
	/// The amplification of all sounds. It's applied to each sound separately, because the device's master volume can't exceed 1.
	/// </summary>
	public const float Gain = 1.9f;

	/// <summary>The current volume, which gradually approaches the volume set by the game.</summary>
	float volume = voice.Volume;

	/// <summary>The progress of the fade-in or fade-out, from 0 (silent) to 1.</summary>
	float fadeLevel = voice.FadeTime > 0 ? 0 : 1;

	bool hasStarted;

	/// <summary>Whether the sound's file has finished loading, successfully or not. The sound can't start before that.</summary>
	public bool Ready { get; private set; }

	protected float Pitch => voice.Pitch;

	float OutputVolume => volume * fadeLevel * Gain;

	protected abstract bool Loaded { get; }

	/// <summary>
	/// The sound's peak volume near the current playback position, from 0 to 1. For music and other loops, this is the peak of the whole file.
	/// </summary>
	protected abstract float Peak { get; }

	/// <summary>
	/// Returns how loud the sound will be at its next peak, or 0 if its file hasn't been loaded yet. Call this before <see cref="Step"/>, so
	/// that the mixer can lower the master volume before a loud sound starts.
	/// </summary>
	public float UpdatePeak() => (Ready = Loaded) ? Peak * OutputVolume : 0;

	/// <summary>Updates the sound. Returns false when the sound has ended or failed.</summary>
	public bool Step(float seconds)
	{
		try
		{
			return !Ready || (hasStarted ? Advance(seconds) : Start());
		}
		catch (Exception e)
		{
			Fault.Report(e, $"Playing {voice.Clip.Name}");
			return false;
		}
	}

	bool Start()
	{
		if (!voice.Stopped)
			Play(OutputVolume);
		return hasStarted = !voice.Stopped;
	}

	bool Advance(float seconds)
	{
		var step = seconds / Math.Max(voice.FadeTime, MinFadeTime);
		fadeLevel = Math.Min(fadeLevel + (voice.Stopped ? -step : step), 1);
		volume += Math.Clamp(voice.Volume - volume, -seconds / VolumeChangeTime, seconds / VolumeChangeTime);
		return fadeLevel >= 0 && UpdatePlayback(OutputVolume, seconds);
	}

	protected abstract void Play(float volume);

	/// <summary>Returns false after the last sample.</summary>
	protected abstract bool UpdatePlayback(float volume, float seconds);

	public abstract void Dispose();
}
