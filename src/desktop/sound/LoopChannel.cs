using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Plays music or ambient sound in a seamless loop. The file is streamed from disk.</summary>
/// <param name="positions">The position at which the playback of each file was stopped, in seconds</param>
sealed class LoopChannel(Voice voice, Dictionary<string, float> positions) : Channel(voice)
{
	/// <summary>
	/// The size of the buffer for streamed music, in samples. It holds about a fifth of a second, so music continues during shorter delays.
	/// </summary>
	public const int BufferSamples = 8192;

	/// <summary>The peak volume to assume for files without a ReplayGain tag, from 0 to 1.</summary>
	const float DefaultPeak = 0.4f;

	readonly string file = voice.Clip.File;
	readonly Task<float> peak = Task.Run(() =>
	{
		OggFile.Check(voice.Clip.File);
		return OggFile.ReadPeak(voice.Clip.File) ?? DefaultPeak;
	});

	Music? music;

	protected override bool Loaded => peak.IsCompleted;

	protected override float Peak => peak.IsCompletedSuccessfully ? peak.Result : 0;

	protected override void Play(float volume)
	{
		peak.GetAwaiter().GetResult();
		var stream = LoadMusicStream(file);
		if (!IsMusicValid(stream))
			throw new InvalidDataException($"{file} contains no sound");
		stream.Looping = true;
		music = stream;
		PlayMusicStream(stream);
		if (positions.TryGetValue(file, out var position))
			SeekMusicStream(stream, position);
		UpdatePlayback(volume, 0);
	}

	protected override bool UpdatePlayback(float volume, float seconds)
	{
		SetMusicVolume(music!.Value, volume);
		UpdateMusicStream(music.Value);
		return true;
	}

	public override void Dispose()
	{
		if (music is not { } playing)
			return;
		positions[file] = GetMusicTimePlayed(playing);
		UnloadMusicStream(playing);
	}
}
