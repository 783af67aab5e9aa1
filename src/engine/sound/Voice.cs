namespace Engine;

/// <summary>A sound that is playing. Without a sound device, nothing is heard, but the sound still ends after its normal length.</summary>
public sealed class Voice(AudioClip clip, bool loop, float volume, float fadeTime, float pitch = 1)
{
	readonly float started = Clock.RealNow;

	public AudioClip Clip => clip;

	public bool Loop => loop;

	/// <summary>The volume of the sound, from 0 to 1. Changes are applied gradually.</summary>
	public float Volume { get; set; } = volume;

	/// <summary>The playback speed, where 1 is normal. Higher values also raise the pitch.</summary>
	public float Pitch => pitch;

	/// <summary>The duration of the fade-in, and of the fade-out when the sound is stopped, in seconds.</summary>
	public float FadeTime => fadeTime;

	public bool Stopped { get; private set; }

	public bool Playing => !Stopped && (loop || Clock.RealNow - started < clip.Length);

	public void Stop() => Stopped = true;
}
