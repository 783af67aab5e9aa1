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
			peaks = MeasurePeaks(wave);
			Sound = LoadSoundFromWave(wave);
		}
		finally
		{
			UnloadWave(wave);
		}
	}

	// Returns the peak volume of each short section of the sound. Reads 16-bit samples, because Raylib has converted the file to this format.
	static float[] MeasurePeaks(Wave wave)
	{
		ReadOnlySpan<short> samples = new(wave.Data, (int)(wave.SampleCount * wave.Channels));
		var samplesPerSection = (int)(wave.SampleRate * PeakInterval * wave.Channels);
		var peaks = new float[samples.Length / samplesPerSection + 1];
		for (var i = 0; i < samples.Length; i++)
			peaks[i / samplesPerSection] = Math.Max(peaks[i / samplesPerSection], Math.Abs(samples[i] / 32768f));
		return peaks;
	}

	/// <summary>Returns the peak volume near a playback position, from 0 to 1.</summary>
	public float PeakAround(float seconds)
	{
		var section = (int)(seconds / PeakInterval);
		return Math.Max(Peak(section), Math.Max(Peak(section - 1), Peak(section + 1)));

		float Peak(int index) => index >= 0 && index < peaks.Length ? peaks[index] : 0;
	}

	/// <summary>Frees the memory of a sound effect. If the file is still being loaded, waits for it first.</summary>
	public static void Release(Task<Samples> samples)
	{
		((Task)samples).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing).GetAwaiter().GetResult();
		if (samples.IsCompletedSuccessfully)
			UnloadSound(samples.Result.Sound);
	}
}
