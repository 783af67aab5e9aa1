namespace Engine;

/// <summary>What sounds now. The program plays it; a test reads it.</summary>
public static class Audio
{
	static readonly List<Voice> voices = [];

	public static IReadOnlyList<Voice> Voices => voices;

	/// <summary>Tells of every sound that starts.</summary>
	public static event Action<Voice>? Started;

	public static Voice? Play(string path, bool loop = false, float volume = 1) =>
		Assets.Load<AudioClip>(path) is { } clip ? Play(clip, loop, volume) : null;

	/// <param name="fade">seconds in which it comes, and goes when it is stopped</param>
	public static Voice Play(AudioClip clip, bool loop = false, float volume = 1, float fade = 0, float pitch = 1)
	{
		voices.RemoveAll(static v => !v.Playing);
		var voice = new Voice(clip, loop, volume, fade, pitch);
		voices.Add(voice);
		Started?.Invoke(voice);
		return voice;
	}

	public static void StopAll()
	{
		foreach (var voice in voices)
			voice.Stop();
	}

	internal static void Clear()
	{
		StopAll();
		voices.Clear();
	}
}
