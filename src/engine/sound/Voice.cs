namespace Engine;

/// <summary>One playing sound. Without a device it lasts just as long.</summary>
public sealed class Voice(AudioClip clip, bool loop, float volume, float fade)
{
	readonly float started = Clock.RealNow;

	public AudioClip Clip => clip;

	public bool Loop => loop;

	public float Volume { get; set; } = volume;

	/// <summary>Seconds in which it comes and goes; 0 for at once.</summary>
	public float Fade => fade;

	public bool Stopped { get; private set; }

	public bool Playing => !Stopped && (loop || Clock.RealNow - started < clip.Length);

	public void Stop() => Stopped = true;
}
