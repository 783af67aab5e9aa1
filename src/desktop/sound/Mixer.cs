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
	const float RecoveryTime = 1.5f;

	/// <summary>
	/// The maximum length of a sound effect that stays in memory after playing, in seconds. Longer ones are loaded again each time.
	/// </summary>
	const float MaxCachedLength = 2;

	readonly ConcurrentQueue<Voice> startedVoices = [];
	readonly Dictionary<AudioClip, Task<Samples>> effectCache = [];
	readonly List<Channel> channels = [];

	/// <summary>
	/// The position at which each music file was stopped, in seconds. The music continues from there when it's played again.
	/// </summary>
	readonly Dictionary<string, float> positions = [];

	float masterVolume = 1;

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
	public bool IsLoading => channels.Exists(static channel => !channel.Ready);

	/// <summary>Starts playing a sound. Can be called from any thread.</summary>
	public void Add(Voice voice) => startedVoices.Enqueue(voice);

	/// <param name="seconds">The time since the last update</param>
	public void Step(float seconds)
	{
		while (startedVoices.TryDequeue(out var voice))
			channels.Add(voice.Loop ? new LoopChannel(voice, positions) : PlayEffect(voice));
		LimitVolume(seconds);
		for (var i = channels.Count - 1; i >= 0; i--)
			if (!channels[i].Step(seconds))
			{
				channels[i].Dispose();
				channels.RemoveAt(i);
			}
	}

	EffectChannel PlayEffect(Voice voice)
	{
		var isCached = voice.Clip.Length <= MaxCachedLength;
		if (!effectCache.TryGetValue(voice.Clip, out var samples))
			samples = Task.Run(() => new Samples(voice.Clip.File));
		if (isCached)
			effectCache[voice.Clip] = samples;
		return new(voice, samples, ownsSamples: !isCached);
	}

	// Lowers the master volume just before loud sounds begin, and slowly raises it again afterwards.
	void LimitVolume(float seconds)
	{
		float peakSum = 0;
		foreach (var channel in channels)
			peakSum += channel.UpdatePeak();
		masterVolume = Math.Min(masterVolume + seconds / RecoveryTime, MaxPeakSum / Math.Max(peakSum, MaxPeakSum));
		SetMasterVolume(masterVolume);
	}

	public void Dispose()
	{
		channels.ForEach(static channel => channel.Dispose());
		foreach (var samples in effectCache.Values)
			Samples.Release(samples);
		CloseAudioDevice();
	}
}
