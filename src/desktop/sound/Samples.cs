using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>
/// A decoded sound effect. It also stores how loud each short section of the sound is, so that the mixer can lower the master volume before
/// a loud section.
/// </summary>
sealed unsafe class Samples
{
	/// <summary>The length of a section of the sound, in seconds. The peak volume is stored for each section.</summary>
	const float PeakInterval = 0.1f;

	readonly float[] peaks;

	public Sound Sound { get; }

	/// <exception cref="InvalidDataException">The file is damaged.</exception>
	public Samples(string file)
	{
		OggFile.Check(file);
		var wave = LoadWave(file);
		try
		{
			if (!IsWaveValid(wave))
				throw new InvalidDataException($"{file} contains no sound");
			peaks = Measure(wave);
			Sound = LoadSoundFromWave(wave);
		}
		finally
		{
			UnloadWave(wave);
		}
	}

	// Returns the peak volume of each short section of the sound. Reads 16-bit samples, because Raylib has converted the file to this format.
	static float[] Measure(Wave wave)
	{
		ReadOnlySpan<short> samples = new(wave.Data, (int)(wave.SampleCount * wave.Channels));
		var each = (int)(wave.SampleRate * PeakInterval * wave.Channels);
		var peaks = new float[samples.Length / each + 1];
		for (var i = 0; i < samples.Length; i++)
			peaks[i / each] = Math.Max(peaks[i / each], Math.Abs(samples[i] / 32768f));
		return peaks;
	}

	/// <summary>Returns the peak volume near a playback position, from 0 to 1.</summary>
	public float PeakAround(float seconds)
	{
		var at = (int)(seconds / PeakInterval);
		return Math.Max(Peak(at), Math.Max(Peak(at - 1), Peak(at + 1)));

		float Peak(int stretch) => stretch >= 0 && stretch < peaks.Length ? peaks[stretch] : 0;
	}

	/// <summary>Frees the memory of a sound effect. If the file is still being loaded, waits for it first.</summary>
	public static void Release(Task<Samples> samples)
	{
		((Task)samples).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing).GetAwaiter().GetResult();
		if (samples.IsCompletedSuccessfully)
			UnloadSound(samples.Result.Sound);
	}
}
