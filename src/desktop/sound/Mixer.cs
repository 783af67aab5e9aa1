using System.Collections.Concurrent;
using Base;
using Engine;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>
/// Makes the device follow the voices: starts, fades and ends them, and turns all of them down while together they would
/// be louder than it can play. The samples are mixed in native code, which no collection of garbage holds up.
/// </summary>
sealed class Mixer : IDisposable
{
	/// <summary>What the files' peaks may add up to: each side gets eleven sixteenths of a sound in the middle.</summary>
	const float Loudest = 1.4f;

	/// <summary>Seconds in which the volume would come back from nothing.</summary>
	const float Recovery = 1.5f;

	/// <summary>Effects up to so many seconds stay unpacked; longer ones are rare and large.</summary>
	const float Short = 2;

	readonly ConcurrentQueue<Voice> started = [];
	readonly Dictionary<AudioClip, Task<Samples>> kept = [];
	readonly List<Channel> channels = [];

	/// <summary>Seconds at which each piece of music was left: it goes on from there, and is not heard from its beginning alone.</summary>
	readonly Dictionary<string, float> positions = [];

	float volume = 1;

	Mixer() => SetAudioStreamBufferSizeDefault(LoopChannel.BufferSamples);

	/// <summary>Null, with a line in the log, on a machine without sound.</summary>
	public static Mixer? Open()
	{
		if (SoundDevice.Open())
			return new();
		Log.Warn("No sound device: the game is silent.");
		return null;
	}

	/// <summary>A voice waits for its file.</summary>
	public bool Waiting => channels.Exists(static channel => !channel.Ready);

	/// <summary>From any thread.</summary>
	public void Add(Voice voice) => started.Enqueue(voice);

	/// <param name="seconds">since the last step</param>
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
		var keep = voice.Clip.Length <= Short;
		if (!kept.TryGetValue(voice.Clip, out var samples))
			samples = Task.Run(() => new Samples(voice.Clip.File));
		if (keep)
			kept[voice.Clip] = samples;
		return new(voice, samples, owned: !keep);
	}

	// Down at once, before the sound that is too much begins; up again slowly.
	void LimitVolume(float seconds)
	{
		float peaks = 0;
		foreach (var channel in channels)
			peaks += channel.UpdatePeak();
		volume = Math.Min(volume + seconds / Recovery, Loudest / Math.Max(peaks, Loudest));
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
