namespace Engine;

/// <summary>One playing sound. Without a device it lasts just as long.</summary>
public sealed class Voice(AudioClip clip, bool loop, float volume)
{
	readonly float started = Clock.RealNow;

	public AudioClip Clip => clip;

	public bool Loop => loop;

	public float Volume { get; set; } = volume;

	public bool Stopped { get; private set; }

	/// <summary>What the program's sound side keeps for it.</summary>
	public object? Handle { get; set; }

	public bool Playing => !Stopped && (loop || Clock.RealNow - started < clip.Length);

	public void Stop() => Stopped = true;
}
