using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Common;
using Engine;
using Raylib_cs;
using static Raylib_cs.Raylib;

namespace Desktop;

/// <summary>
/// Plays the engine's voices on a thread of its own, so that a slow frame tears no hole into the music. Without a sound
/// device the game goes on in silence.
/// </summary>
sealed unsafe partial class Speaker : IDisposable
{
	/// <summary>Milliseconds between two looks at what should sound.</summary>
	const int Pause = 10;

	/// <summary>What lasts longer than so many seconds is read from its file while it plays.</summary>
	const float Short = 10;

	sealed class Playing(Voice voice)
	{
		public readonly Voice Voice = voice;
		public Sound Sound;

		/// <summary>Long clips, and all that go round: the end joins the beginning without a gap.</summary>
		public Music? Music;

		/// <summary>0 to 1 on the way in and out.</summary>
		public float Level = voice.Fade > 0 ? 0 : 1;
	}

	readonly ConcurrentQueue<Voice> started = [];
	readonly Dictionary<string, Sound> sounds = [];
	readonly List<Playing> playing = [];
	readonly Thread? thread;
	volatile bool over;

	[LibraryImport("libasound.so.2")]
	private static partial int snd_lib_error_set_handler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);

	[UnmanagedCallersOnly(CallConvs = [typeof(System.Runtime.CompilerServices.CallConvCdecl)])]
	static void Ignore(byte* file, int line, byte* function, int error, byte* text) { }

	public Speaker()
	{
		Quiet();
		InitAudioDevice();
		SetTraceLogLevel(TraceLogLevel.Warning);
		if (!IsAudioDeviceReady())
		{
			Log.Warn("No sound device: the game is silent.");
			return;
		}
		Audio.Started += started.Enqueue;
		thread = new(Run) { IsBackground = true, Name = "sound" };
		thread.Start();
	}

	// A missing device is worth one line, not the system's forty.
	static void Quiet()
	{
		SetTraceLogLevel(TraceLogLevel.None);
		if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libasound.so.2", out _))
			_ = snd_lib_error_set_handler(&Ignore);
	}

	void Run()
	{
		for (var last = Environment.TickCount64; !over; Thread.Sleep(Pause))
		{
			while (started.TryDequeue(out var voice))
				if (!voice.Stopped)
					playing.Add(Start(voice));
			var now = Environment.TickCount64;
			var seconds = (now - last) / 1000f;
			last = now;
			for (var i = playing.Count - 1; i >= 0; i--)
				if (!GoOn(playing[i], seconds))
				{
					End(playing[i]);
					playing.RemoveAt(i);
				}
		}
	}

	Playing Start(Voice voice)
	{
		var made = new Playing(voice);
		if (voice.Loop || voice.Clip.Length > Short)
		{
			var music = LoadMusicStream(voice.Clip.File);
			music.Looping = voice.Loop;
			SetMusicVolume(music, voice.Volume * made.Level);
			PlayMusicStream(music);
			made.Music = music;
			return made;
		}
		if (!sounds.TryGetValue(voice.Clip.File, out var sound))
			sounds[voice.Clip.File] = sound = LoadSound(voice.Clip.File);
		made.Sound = LoadSoundAlias(sound);
		SetSoundVolume(made.Sound, voice.Volume * made.Level);
		PlaySound(made.Sound);
		return made;
	}

	/// <summary>False when it is over.</summary>
	static bool GoOn(Playing now, float seconds)
	{
		var voice = now.Voice;
		var step = voice.Fade > 0 ? seconds / voice.Fade : 1;
		now.Level = Math.Clamp(now.Level + (voice.Stopped ? -step : step), 0, 1);
		if (voice.Stopped && now.Level <= 0)
			return false;
		if (now.Music is not { } music)
		{
			SetSoundVolume(now.Sound, voice.Volume * now.Level);
			return IsSoundPlaying(now.Sound);
		}
		SetMusicVolume(music, voice.Volume * now.Level);
		UpdateMusicStream(music);
		return IsMusicStreamPlaying(music);
	}

	static void End(Playing gone)
	{
		if (gone.Music is { } music)
			UnloadMusicStream(music);
		else
		{
			StopSound(gone.Sound);
			UnloadSoundAlias(gone.Sound);
		}
	}

	public void Dispose()
	{
		if (thread == null)
			return;
		Audio.Started -= started.Enqueue;
		over = true;
		thread.Join();
		playing.ForEach(End);
		CloseAudioDevice();
	}
}
