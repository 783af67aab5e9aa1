namespace Engine;

/// <summary>Starts sounds, and lists the sounds that are currently playing.</summary>
public static class Audio
{
	static readonly List<Voice> voices = [];

	public static IReadOnlyList<Voice> Voices => voices;

	/// <summary>Raised when a sound starts.</summary>
	public static event Action<Voice>? Started;

	public static Voice? Play(string path, bool loop = false, float volume = 1) =>
		Assets.Load<AudioClip>(path) is { } clip ? Play(clip, loop, volume) : null;

	/// <summary>Starts a sound.</summary>
	/// <param name="fadeTime">The duration of the fade-in, and of the fade-out when the sound is stopped, in seconds</param>
	public static Voice Play(AudioClip clip, bool loop = false, float volume = 1, float fadeTime = 0, float pitch = 1)
	{
		voices.RemoveAll(static v => !v.Playing);
		var voice = new Voice(clip, loop, volume, fadeTime, pitch);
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
