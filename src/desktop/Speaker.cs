using Common;
using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>Plays the engine's voices. Without a sound device the game goes on in silence.</summary>
sealed class Speaker : IDisposable
{
	readonly Dictionary<string, Sound> sounds = [];
	readonly List<(Voice Voice, Sound Sound)> playing = [];
	readonly bool ready;

	public Speaker()
	{
		InitAudioDevice();
		ready = IsAudioDeviceReady();
		if (!ready)
			Log.Warn("No sound device: the game is silent.");
		Audio.Started += Start;
	}

	void Start(Voice voice)
	{
		if (!ready)
			return;
		if (!sounds.TryGetValue(voice.Clip.File, out var sound))
			sounds[voice.Clip.File] = sound = LoadSound(voice.Clip.File);
		var own = LoadSoundAlias(sound);
		SetSoundVolume(own, voice.Volume);
		PlaySound(own);
		playing.Add((voice, own));
	}

	/// <summary>Once a frame: loops go round, stopped ones end, volumes follow.</summary>
	public void Frame()
	{
		for (var i = playing.Count - 1; i >= 0; i--)
		{
			var (voice, sound) = playing[i];
			if (!voice.Stopped && !IsSoundPlaying(sound) && voice.Loop)
				PlaySound(sound);
			if (!voice.Stopped && IsSoundPlaying(sound))
			{
				SetSoundVolume(sound, voice.Volume);
				continue;
			}
			StopSound(sound);
			UnloadSoundAlias(sound);
			playing.RemoveAt(i);
		}
	}

	public void Dispose()
	{
		Audio.Started -= Start;
		if (ready)
			CloseAudioDevice();
	}
}
