using System.Collections;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>One looping track in the background and any number of effects, each as loud as the player's sliders allow.</summary>
public sealed class SoundsManger : Singleton<SoundsManger>
{
	const SoundID LastPreloaded = SoundID.PrizeGet;

	/// <summary>One track goes while the next one comes.</summary>
	const float MusicFade = 0.6f;

	/// <summary>Volume of the background while a fanfare sounds, and the part of its length that this lasts: it ends in an echo.</summary>
	const float DuckedVolume = 0.5f, DuckedShare = 0.7f;

	/// <summary>How much higher or lower something may sound than it was recorded: no two kicks are alike.</summary>
	const float Variation = 0.05f;

	/// <summary>Pitch of what happens in a replay, which runs slowly.</summary>
	const float SlowPitch = 0.8f;

	/// <summary>Seconds in which the crowd's breath comes and goes.</summary>
	const float CrowdFade = 0.25f;

	static readonly HashSet<SoundID> fanfares =
	[
		SoundID.GameWin, SoundID.GameLose, SoundID.NewEquipment, SoundID.prizeget, SoundID.PrizeGet, SoundID.RewardsOver, SoundID.Level_Up, SoundID.Matched,
		SoundID.trophy_open, SoundID.Unlockability,
	];

	/// <summary>They are heard again and again.</summary>
	static readonly HashSet<SoundID> varied =
	[
		SoundID.Kick_Ball, SoundID.kick_ball, SoundID.Ball_Hit_Net, SoundID.Ball_Hit_Bar, SoundID.Ball_Hit_Board, SoundID.Gk_Save_Ball1, SoundID.Gk_Save_Ball2,
		SoundID.Gk_Jump, SoundID.Step, SoundID.Success1, SoundID.Success2, SoundID.Fail1, SoundID.Fail2,
	];

	readonly Dictionary<SoundID, AudioClip?> clips = [];
	readonly List<Effect> effects = [];
	Voice? background;
	Timer? fanfare;

	/// <summary>What should play in the background, also while its slider stands at nothing.</summary>
	(SoundID Id, bool Loop, float Volume)? wanted;

	/// <param name="Volume">without the slider's part</param>
	sealed record Effect(Voice Voice, SoundBus Bus, float Volume);

	/// <summary>The last track that was started in the background.</summary>
	public SoundID CurrentBgSound { get; private set; }

	/// <param name="volume">0 to 1 of the recording</param>
	public void Play(SoundID soundId, bool loop = false, bool isBg = false, float volume = 1)
	{
		if (!clips.TryGetValue(soundId, out var clip) && (clip = Load(soundId)) == null)
			Log.Error($"clip:{soundId} doesnt exist");
		if (clip == null || IsOn(background, clip))
			return;

		// An effect that still sounds begins again.
		Stop(soundId);
		var bus = BusOf(soundId);
		if (isBg)
		{
			background?.Stop();
			wanted = (soundId, loop, volume);
			if (Archive.GetVolume(bus) == 0)
				return;
			background = Audio.Play(clip, loop, BackgroundVolume, MusicFade);
			CurrentBgSound = soundId;
		}
		else if (Archive.GetVolume(bus) is > 0 and var share)
		{
			effects.RemoveAll(static e => !e.Voice.Playing);
			effects.Add(new(Audio.Play(clip, loop, volume * share, FadeOf(soundId), PitchOf(soundId)), bus, volume));
			if (fanfares.Contains(soundId))
				DuckBackground(clip.Length * DuckedShare);
		}
	}

	static SoundBus BusOf(SoundID id) => id switch
	{
		SoundID.Bg_Menu or SoundID.Bg_Menu1 or SoundID.Bg_Menu2 => SoundBus.Music,
		SoundID.Bg_Stadium or SoundID.Bg_Hush or SoundID.Bg_Chant1 or SoundID.Bg_Chant2 or SoundID.Crowd_Rise or SoundID.Match_Over
			or SoundID.Success1 or SoundID.Success2 or SoundID.Fail1 or SoundID.Fail2 => SoundBus.Crowd,
		_ => SoundBus.Effects,
	};

	static float FadeOf(SoundID id) => id switch
	{
		SoundID.Crowd_Rise => CrowdFade,
		SoundID.Bg_Chant1 or SoundID.Bg_Chant2 => MusicFade,
		_ => 0,
	};

	static float PitchOf(SoundID id)
	{
		if (!varied.Contains(id))
			return 1;
		var slow = FrameManager.Instance.Replaying && BusOf(id) == SoundBus.Effects;
		return (slow ? SlowPitch : 1) * (1 + (Chance.Visual.NextSingle() * 2 - 1) * Variation);
	}

	float BackgroundVolume => wanted is not var (id, _, volume) ? 0 : volume * Archive.GetVolume(BusOf(id)) * (fanfare is { isDone: false } ? DuckedVolume : 1);

	// The music makes room for a fanfare.
	void DuckBackground(float seconds)
	{
		Timer.Cancel(fanfare);
		fanfare = Timer.Register(seconds, RestoreBackground, useRealTime: true);
		SetBackgroundVolume();
	}

	void RestoreBackground()
	{
		fanfare = null;
		SetBackgroundVolume();
	}

	void SetBackgroundVolume()
	{
		if (background != null)
			background.Volume = BackgroundVolume;
	}

	/// <summary>Stores it, and lets all that sounds now follow.</summary>
	/// <param name="volume">0 to 1</param>
	public void SetVolume(SoundBus bus, float volume)
	{
		Archive.SetVolume(bus, volume);
		foreach (var (voice, _, loudness) in effects.Where(e => e.Bus == bus))
		{
			voice.Volume = loudness * volume;
			if (volume == 0)
				voice.Stop();
		}
		if (wanted is not var (id, loop, own) || BusOf(id) != bus)
			return;
		if (volume == 0)
			background?.Stop();
		else if (background is { Playing: true })
			SetBackgroundVolume();
		else
			Play(id, loop, true, own);
	}

	/// <summary>Something of this kind, unless it sounds already: the player wants to hear how loud he makes it.</summary>
	public void PlaySample(SoundBus bus)
	{
		if (bus != SoundBus.Music && (wanted is not { Id: var id } || BusOf(id) != bus) && !effects.Exists(e => e.Bus == bus && e.Voice.Playing))
			Play(bus == SoundBus.Crowd ? SoundID.Success2 : SoundID.Button_In);
	}

	public bool IsSoundPlaying(SoundID soundId) => IsSoundPlaying(soundId, out _);

	/// <param name="isBg">whether it plays in the background</param>
	public bool IsSoundPlaying(SoundID soundId, out bool isBg)
	{
		var clip = clips.GetValueOrDefault(soundId);
		isBg = IsOn(background, clip);
		return isBg || effects.Exists(e => IsOn(e.Voice, clip));
	}

	/// <summary>Two ids can share one file, so the clips' names decide.</summary>
	static bool IsOn(Voice? voice, AudioClip? clip) => voice is { Playing: true } && clip != null && voice.Clip.Name == clip.Name;

	/// <summary>Stops an effect; the background goes on.</summary>
	public void Stop(SoundID soundId)
	{
		var clip = clips.GetValueOrDefault(soundId);
		foreach (var (voice, _, _) in effects)
			if (IsOn(voice, clip))
				voice.Stop();
	}

	public void StopBgSound()
	{
		background?.Stop();
		wanted = null;
	}

	public void StopAllSounds()
	{
		foreach (var (voice, _, _) in effects)
			voice.Stop();
		StopBgSound();
	}

	/// <summary>Loads one clip a frame, ahead of its first use.</summary>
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
