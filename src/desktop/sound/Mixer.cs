using System.Collections.Concurrent;
using Base;
using Engine;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Starts, fades and stops sounds on the device. If all sounds together are too loud, the master volume is lowered.</summary>
sealed class Mixer : IDisposable
{
	/// <summary>
	/// The maximum sum of the peak volumes of all sounds. Above it, the master volume is lowered to prevent distortion. The limit is higher
	/// than 1, because each speaker plays a centred sound at only 11/16 of its volume.
	/// </summary>
	const float MaxPeakSum = 1.4f;

	/// <summary>
	/// How quickly the master volume returns to normal after it was lowered for loud sounds: the time from 0 to 1, in seconds.
	/// </summary>
	const float Recovery = 1.5f;

	/// <summary>
	/// The maximum length of a sound effect that stays in memory after playing, in seconds. Longer ones are loaded again each time.
	/// </summary>
	const float MaxCachedLength = 2;

	readonly ConcurrentQueue<Voice> started = [];
	readonly Dictionary<AudioClip, Task<Samples>> kept = [];
	readonly List<Channel> channels = [];

	/// <summary>
	/// The position at which each music file was stopped, in seconds. The music continues from there when it's played again.
	/// </summary>
	readonly Dictionary<string, float> positions = [];

	float volume = 1;

	Mixer() => SetAudioStreamBufferSizeDefault(LoopChannel.BufferSamples);

	/// <summary>Opens the sound device. If there is none, logs a warning and returns null.</summary>
	public static Mixer? Open()
	{
		if (SoundDevice.Open())
			return new();
		Log.Warn("No sound device found. The game will be silent.");
		return null;
	}

	/// <summary>Whether any sound is still waiting for its file to be loaded.</summary>
	public bool Waiting => channels.Exists(static channel => !channel.Ready);

	/// <summary>Starts playing a sound. Can be called from any thread.</summary>
	public void Add(Voice voice) => started.Enqueue(voice);

	/// <param name="seconds">The time since the last update</param>
	public void Step(float seconds)
	{
		while (started.TryDequeue(out var voice))
			channels.Add(voice.Loop ? new LoopChannel(voice, positions) : Once(voice));
		LimitVolume(seconds);
		for (var i = channels.Count - 1; i >= 0; i--)
			if (!channels[i].Step(seconds))
			{
				channels[i].Dispose();
				channels.RemoveAt(i);
			}
	}

	EffectChannel Once(Voice voice)
	{
		var keep = voice.Clip.Length <= MaxCachedLength;
		if (!kept.TryGetValue(voice.Clip, out var samples))
			samples = Task.Run(() => new Samples(voice.Clip.File));
		if (keep)
			kept[voice.Clip] = samples;
		return new(voice, samples, owned: !keep);
	}

	// Lowers the master volume just before loud sounds begin, and slowly raises it again afterwards.
	void LimitVolume(float seconds)
	{
		float peaks = 0;
		foreach (var channel in channels)
			peaks += channel.UpdatePeak();
		volume = Math.Min(volume + seconds / Recovery, MaxPeakSum / Math.Max(peaks, MaxPeakSum));
		SetMasterVolume(volume);
	}

	public void Dispose()
	{
		channels.ForEach(static channel => channel.Dispose());
		foreach (var samples in kept.Values)
			Samples.Release(samples);
		CloseAudioDevice();
	}
}
