using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Goes round and round, read from its file while it plays. The end joins the beginning without a gap.</summary>
sealed class LoopChannel(Voice voice) : Channel(voice)
{
	/// <summary>The device always has at least so many samples, a fifth of a second: the program may stand still for so long.</summary>
	public const int Ahead = 8192;

	readonly string file = voice.Clip.File;
	readonly Task check = Task.Run(() => OggFile.Check(voice.Clip.File));
	Music? music;

	protected override bool Loaded => check.IsCompleted;

	/// <summary>What lies under everything else is made no louder than this.</summary>
	protected override float Peak => 0.4f;

	protected override void Play(float volume)
	{
		check.GetAwaiter().GetResult();
		var opened = LoadMusicStream(file);
		if (!IsMusicValid(opened))
			throw new InvalidDataException($"{file} holds no sound");
		opened.Looping = true;
		music = opened;
		PlayMusicStream(opened);
		GoOn(volume, 0);
	}

	protected override bool GoOn(float volume, float seconds)
	{
		SetMusicVolume(music!.Value, volume);
		UpdateMusicStream(music.Value);
		return true;
	}

	public override void Dispose()
	{
		if (music is { } playing)
			UnloadMusicStream(playing);
	}
}
