using System.Runtime.InteropServices;
using Base;
using Desktop;
using Engine;

namespace Tests;

/// <summary>
/// Records what the game plays. The sound device writes to a pipe and only continues while the test reads from it, so the test controls the
/// time.
/// </summary>
sealed partial class SoundRecorder : IDisposable
{
	public const int SampleRate = 48000;

	const float StepTime = 0.01f;
	const int SetPipeSize = 1031;

	readonly string folder = Directory.CreateTempSubdirectory("penalty-ear-").FullName;
	readonly FileStream soundDevicePipe;
	readonly Mixer? mixer;

	[LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
	private static partial int setenv(string name, string value, int replace);

	[LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
	private static partial int mkfifo(string path, int mode);

	[LibraryImport("libc")]
	private static partial int fcntl(int file, int command, int value);

	public List<string> LoggedTexts { get; } = [];

	public SoundRecorder(bool hasDevice = true)
	{
		var (path, configuration) = (Path.Combine(folder, "pipe"), Path.Combine(folder, "alsa.conf"));
		Assert.Equal(0, mkfifo(path, 0b110_000_000));
		soundDevicePipe = new(path, FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite, bufferSize: 0);
		_ = fcntl((int)soundDevicePipe.SafeFileHandle.DangerousGetHandle(), SetPipeSize, 4096);
		File.WriteAllText(configuration,
			hasDevice ? $$"""pcm.default { type file; slave.pcm { type null }; file "{{path}}"; format raw }""" : "");
		_ = setenv("ALSA_CONFIG_PATH", configuration, 1);
		_ = setenv("PULSE_SERVER", "unix:" + Path.Combine(folder, "nobody"), 1);
		Log.Written += AddToLog;
		Fault.Reset();
		mixer = Mixer.Open();
		Assert.Equal(hasDevice, mixer != null);
		if (mixer != null)
			Audio.Started += mixer.Add;
	}

	void AddToLog(string kind, string text)
	{
		lock (LoggedTexts)
			LoggedTexts.Add(text);
	}

	/// <summary>Creates a sound with constant samples. The recorded samples then show its volume directly.</summary>
	public AudioClip CreateConstantClip(float level, float seconds) => CreateStepClip(seconds, level);

	/// <summary>Creates a sound that consists of several constant levels with the same duration.</summary>
	public AudioClip CreateStepClip(float seconds, params float[] levels)
	{
		short[] samples = [.. levels.SelectMany(level => Enumerable.Repeat((short)(level * short.MaxValue), (int)(seconds * SampleRate)))];
		int[] format = [16, 1 | 1 << 16, SampleRate, SampleRate * 2, 2 | 16 << 16];
		return CreateClip("wav", [.. "RIFF"u8, .. BitConverter.GetBytes(36 + samples.Length * 2),
			.. "WAVEfmt "u8, .. MemoryMarshal.AsBytes(format.AsSpan()),
			.. "data"u8, .. BitConverter.GetBytes(samples.Length * 2), .. MemoryMarshal.AsBytes(samples.AsSpan())]);
	}

	/// <param name="content">The content of the sound file, or null for a missing file</param>
	public AudioClip CreateClip(string extension, byte[]? content)
	{
		var file = Path.Combine(folder, $"{Guid.NewGuid()}.{extension}");
		if (content != null)
			File.WriteAllBytes(file, content);
		return new("made", file);
	}

	/// <summary>Records the left channel for a number of seconds.</summary>
	public float[] Record(float seconds)
	{
		var stereoSamples = new float[(int)(SampleRate * StepTime) * 2];
		var left = new float[(int)MathF.Round(seconds / StepTime) * stereoSamples.Length / 2];
		for (var index = 0; index < left.Length;)
		{
			for (mixer!.Step(StepTime); mixer.IsLoading; mixer.Step(0))
				Thread.Sleep(1);
			soundDevicePipe.ReadExactly(MemoryMarshal.AsBytes(stereoSamples.AsSpan()));
			for (var i = 0; i < stereoSamples.Length; i += 2)
				left[index++] = stereoSamples[i];
		}
		return left;
	}

	public void Dispose()
	{
		Log.Written -= AddToLog;
		World.Clear();
		if (mixer != null)
			Close(mixer);
		soundDevicePipe.Dispose();
		Directory.Delete(folder, recursive: true);
	}

	// Keep reading from the pipe, because the sound device waits until its last samples have been written.
	void Close(Mixer openMixer)
	{
		Audio.Started -= openMixer.Add;
		var isMixerClosed = false;
		Thread drainThread = new(() =>
		{
			for (var buffer = new byte[1 << 16]; !Volatile.Read(ref isMixerClosed);)
				_ = soundDevicePipe.Read(buffer);
		});
		drainThread.Start();
		openMixer.Dispose();
		Volatile.Write(ref isMixerClosed, true);
		File.WriteAllBytes(soundDevicePipe.Name, [0]);
		drainThread.Join();
	}
}
