namespace Engine;

/// <summary>One playing sound. Without a device it lasts just as long.</summary>
public sealed class Voice(AudioClip clip, bool loop, float volume, float fade, float pitch = 1)
{
	readonly float started = Clock.RealNow;

	public AudioClip Clip => clip;

	public bool Loop => loop;

	/// <summary>0 to 1. A change is heard as a short glide.</summary>
	public float Volume { get; set; } = volume;

	/// <summary>1 as recorded; above it faster and higher.</summary>
	public float Pitch => pitch;

	/// <summary>Seconds in which it comes and goes; 0 for at once.</summary>
	public float Fade => fade;

	public bool Stopped { get; private set; }

	public bool Playing => !Stopped && (loop || Clock.RealNow - started < clip.Length);

	public void Stop() => Stopped = true;
}
