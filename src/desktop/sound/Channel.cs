using Base;
using Engine;

namespace Desktop;

/// <summary>One voice on its way to the device.</summary>
abstract class Channel(Voice voice) : IDisposable
{
	/// <summary>Seconds in which a voice without a fade of its own goes: cut off, it would click.</summary>
	const float ShortestFade = 0.06f;

	/// <summary>Seconds in which silence would become the full volume when a voice is made louder.</summary>
	const float VolumeGlide = 0.4f;

	/// <summary>How much louder than its file everything is played. The device's own volume ends at 1.</summary>
	public const float Gain = 1.9f;

	/// <summary>What is heard of the voice's volume so far.</summary>
	float volume = voice.Volume;

	/// <summary>0 to 1 on the way in and out.</summary>
	float level = voice.Fade > 0 ? 0 : 1;

	bool begun;

	/// <summary>Its file was read, or has failed, when the mixer last looked.</summary>
	public bool Ready { get; private set; }

	protected float Pitch => voice.Pitch;

	float Loudness => volume * level * Gain;

	protected abstract bool Loaded { get; }

	/// <summary>The highest sample of the next moments, 0 to 1.</summary>
	protected abstract float Peak { get; }

	/// <summary>How loud it is about to be. It begins only after a look has counted it in.</summary>
	public float UpdatePeak() => (Ready = Loaded) ? Peak * Loudness : 0;

	/// <summary>False when it is over. One that fails is over, and the others play on.</summary>
	public bool Step(float seconds)
	{
		try
		{
			return !Ready || (begun ? Follow(seconds) : Begin());
		}
		catch (Exception e)
		{
			Fault.Report(e, $"The sound {voice.Clip.Name}");
			return false;
		}
	}

	bool Begin()
	{
		if (!voice.Stopped)
			Play(Loudness);
		return begun = !voice.Stopped;
	}

	bool Follow(float seconds)
	{
		var step = seconds / Math.Max(voice.Fade, ShortestFade);
		level = Math.Min(level + (voice.Stopped ? -step : step), 1);
		volume += Math.Clamp(voice.Volume - volume, -seconds / VolumeGlide, seconds / VolumeGlide);
		return level >= 0 && Continue(Loudness, seconds);
	}

	protected abstract void Play(float volume);

	/// <summary>False after its last sample.</summary>
	protected abstract bool Continue(float volume, float seconds);

	public abstract void Dispose();
}
