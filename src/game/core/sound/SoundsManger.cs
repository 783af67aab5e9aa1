using System.Collections;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Plays the background track and sound effects.</summary>
public sealed class SoundsManger : Singleton<SoundsManger>
{
	const SoundID LastPreloaded = SoundID.PrizeGet;

	/// <summary>The length of the crossfade between two background tracks, in seconds.</summary>
	const float MusicFadeTime = 0.6f;

	/// <summary>The volume of the background track during a fanfare, relative to its normal volume.</summary>
	const float DuckedVolume = 0.5f;

	/// <summary>How long the background track stays quieter during a fanfare, as a fraction of the fanfare's length.</summary>
	const float DuckedShare = 0.7f;

	/// <summary>The maximum random change of a sound's pitch, so that repeated sounds differ slightly.</summary>
	const float PitchVariation = 0.05f;

	/// <summary>The pitch of sound effects in slow-motion replays.</summary>
	const float SlowPitch = 0.8f;

	/// <summary>How long the sound of an excited crowd takes to fade in, in seconds.</summary>
	const float CrowdFadeTime = 0.25f;

	static readonly HashSet<SoundID> fanfares =
	[
		SoundID.GameWin, SoundID.GameLose, SoundID.NewEquipment, SoundID.prizeget, SoundID.PrizeGet, SoundID.RewardsOver, SoundID.Level_Up,
		SoundID.Matched, SoundID.trophy_open, SoundID.Unlockability,
	];

	/// <summary>Frequent sounds, whose pitch is varied slightly so that they don't become monotonous.</summary>
	static readonly HashSet<SoundID> variedSounds =
	[
		SoundID.Kick_Ball, SoundID.kick_ball, SoundID.Ball_Hit_Net, SoundID.Ball_Hit_Bar, SoundID.Ball_Hit_Board,
		SoundID.Gk_Save_Ball1, SoundID.Gk_Save_Ball2, SoundID.Gk_Jump, SoundID.Step,
		SoundID.Success1, SoundID.Success2, SoundID.Fail1, SoundID.Fail2,
	];

	readonly Dictionary<SoundID, AudioClip?> clips = [];
	readonly List<Effect> effects = [];
	Voice? backgroundVoice;
	Timer? fanfareTimer;

	/// <summary>
	/// The current background track. It's kept while its volume is 0, so that it starts when the player turns the volume up.
	/// </summary>
	(SoundID Id, bool Loop, float Volume)? backgroundTrack;

	/// <summary>A sound effect that is playing.</summary>
	/// <param name="Volume">The sound effect's own volume, which is multiplied by the volume that the player has set</param>
	sealed record Effect(Voice Voice, SoundBus Bus, float Volume);

	/// <summary>The background track that was started last.</summary>
	public SoundID CurrentBgSound { get; private set; }

	/// <summary>Plays a sound.</summary>
	/// <param name="isBg">Whether the sound replaces the background track</param>
	/// <param name="volume">The sound's own volume, from 0 to 1, which is multiplied by the volume that the player has set</param>
	public void Play(SoundID soundId, bool loop = false, bool isBg = false, float volume = 1)
	{
		if (!clips.TryGetValue(soundId, out var clip) && (clip = Load(soundId)) == null)
			Log.Error($"clip:{soundId} doesnt exist");
		if (clip == null || IsPlaying(backgroundVoice, clip))
			return;

		// If the same sound effect is still playing, restart it.
		Stop(soundId);
		var bus = GetBus(soundId);
		if (isBg)
		{
			backgroundVoice?.Stop();
			backgroundTrack = (soundId, loop, volume);
			if (Archive.GetVolume(bus) == 0)
				return;
			backgroundVoice = Audio.Play(clip, loop, BackgroundVolume, MusicFadeTime);
			CurrentBgSound = soundId;
		}
		else if (Archive.GetVolume(bus) is > 0 and var busVolume)
		{
			effects.RemoveAll(static e => !e.Voice.Playing);
			effects.Add(new(Audio.Play(clip, loop, volume * busVolume, GetFadeTime(soundId), GetPitch(soundId)), bus, volume));
			if (fanfares.Contains(soundId))
				DuckBackground(clip.Length * DuckedShare);
		}
	}

	static SoundBus GetBus(SoundID id) => id switch
	{
		SoundID.Bg_Menu or SoundID.Bg_Menu1 or SoundID.Bg_Menu2 => SoundBus.Music,
		SoundID.Bg_Stadium or SoundID.Bg_Hush or SoundID.Bg_Chant1 or SoundID.Bg_Chant2 or SoundID.Crowd_Rise or SoundID.Match_Over
			or SoundID.Success1 or SoundID.Success2 or SoundID.Fail1 or SoundID.Fail2 => SoundBus.Crowd,
		_ => SoundBus.Effects,
	};

	static float GetFadeTime(SoundID id) => id switch
	{
		SoundID.Crowd_Rise => CrowdFadeTime,
		SoundID.Bg_Chant1 or SoundID.Bg_Chant2 => MusicFadeTime,
		_ => 0,
	};

	static float GetPitch(SoundID id)
	{
		if (!variedSounds.Contains(id))
			return 1;
		var isSlowMotion = FrameManager.Instance.Replaying && GetBus(id) == SoundBus.Effects;
		return (isSlowMotion ? SlowPitch : 1) * (1 + (Chance.Visual.NextSingle() * 2 - 1) * PitchVariation);
	}

	float BackgroundVolume =>
		backgroundTrack is not var (id, _, volume)
			? 0
			: volume * Archive.GetVolume(GetBus(id)) * (fanfareTimer is { isDone: false } ? DuckedVolume : 1);

	// Lowers the background volume while a fanfare plays.
	void DuckBackground(float seconds)
	{
		Timer.Cancel(fanfareTimer);
		fanfareTimer = Timer.Register(seconds, RestoreBackground, useRealTime: true);
		SetBackgroundVolume();
	}

	void RestoreBackground()
	{
		fanfareTimer = null;
		SetBackgroundVolume();
	}

	void SetBackgroundVolume()
	{
		if (backgroundVoice != null)
			backgroundVoice.Volume = BackgroundVolume;
	}

	/// <summary>Saves a volume setting and applies it to all sounds that are playing.</summary>
	public void SetVolume(SoundBus bus, float volume)
	{
		Archive.SetVolume(bus, volume);
		foreach (var (voice, _, effectVolume) in effects.Where(e => e.Bus == bus))
		{
			voice.Volume = effectVolume * volume;
			if (volume == 0)
				voice.Stop();
		}
		if (backgroundTrack is not var (id, loop, trackVolume) || GetBus(id) != bus)
			return;
		if (volume == 0)
			backgroundVoice?.Stop();
		else if (backgroundVoice is { Playing: true })
			SetBackgroundVolume();
		else
			Play(id, loop, true, trackVolume);
	}

	/// <summary>Plays a sample sound while the player moves a volume slider.</summary>
	public void PlaySample(SoundBus bus)
	{
		if (bus != SoundBus.Music && (backgroundTrack is not { Id: var id } || GetBus(id) != bus)
			&& !effects.Exists(e => e.Bus == bus && e.Voice.Playing))
			Play(bus == SoundBus.Crowd ? SoundID.Success2 : SoundID.Button_In);
	}

	public bool IsSoundPlaying(SoundID soundId) => IsSoundPlaying(soundId, out _);

	/// <summary>Returns whether a sound is playing.</summary>
	/// <param name="isBg">True if the sound is playing as the background track</param>
	public bool IsSoundPlaying(SoundID soundId, out bool isBg)
	{
		var clip = clips.GetValueOrDefault(soundId);
		isBg = IsPlaying(backgroundVoice, clip);
		return isBg || effects.Exists(e => IsPlaying(e.Voice, clip));
	}

	/// <summary>Returns whether an audio file is playing. Compares file names, because two sounds can use the same file.</summary>
	static bool IsPlaying(Voice? voice, AudioClip? clip) => voice is { Playing: true } && clip != null && voice.Clip.Name == clip.Name;

	/// <summary>Stops a sound effect.</summary>
	public void Stop(SoundID soundId)
	{
		var clip = clips.GetValueOrDefault(soundId);
		foreach (var (voice, _, _) in effects)
			if (IsPlaying(voice, clip))
				voice.Stop();
	}

	public void StopBgSound()
	{
		backgroundVoice?.Stop();
		backgroundTrack = null;
	}

	public void StopAllSounds()
	{
		foreach (var (voice, _, _) in effects)
			voice.Stop();
		StopBgSound();
	}

	/// <summary>Preloads the most common sounds, one per frame.</summary>
	public IEnumerator Initial()
	{
		clips.Clear();
		if (Application.HardwareQuality() == HardwareQuality.Low)
			yield break;
		for (var id = SoundID.Bg_Menu1; id <= LastPreloaded; id++)
		{
			if (!clips.ContainsKey(id))
				Load(id);
			yield return null;
		}
	}

	AudioClip? Load(SoundID id) => clips[id] = ResourceManager.Instance.Load<AudioClip>("Audio/" + id.ToString().ToLowerInvariant());
}
