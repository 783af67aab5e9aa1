using System.Collections;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>One looping track in the background and any number of effects, each as far as the player's switches allow.</summary>
public sealed class SoundsManger : Singleton<SoundsManger>
{
	const SoundID LastPreloaded = SoundID.PrizeGet;

	/// <summary>One track goes while the next one comes.</summary>
	const float MusicFade = 0.6f;

	/// <summary>Volume of the background while a fanfare sounds.</summary>
	const float SteppedBack = 0.35f;

	/// <summary>How much higher or lower a ball may sound than it was recorded: no two kicks are alike.</summary>
	const float Variation = 0.05f;

	/// <summary>Seconds in which the crowd's breath comes and goes.</summary>
	const float BreathFade = 0.25f;

	static readonly HashSet<SoundID> fanfares =
	[
		SoundID.GameWin, SoundID.GameLose, SoundID.NewEquipment, SoundID.prizeget, SoundID.PrizeGet, SoundID.RewardsOver, SoundID.Level_Up, SoundID.Matched,
		SoundID.trophy_open, SoundID.Unlockability,
	];

	static readonly HashSet<SoundID> balls =
		[SoundID.Kick_Ball, SoundID.kick_ball, SoundID.Ball_Hit_Net, SoundID.Ball_Hit_Bar, SoundID.Ball_Hit_Board, SoundID.Gk_Save_Ball1, SoundID.Gk_Save_Ball2];

	readonly Dictionary<SoundID, AudioClip?> clips = [];
	readonly List<Voice> effects = [];
	Voice? background;
	Timer? fanfare;
	float backgroundVolume = 1;

	/// <summary>The last track that was started in the background.</summary>
	public SoundID CurrentBgSound { get; set; }

	/// <param name="volume">0 to 1 of the recording</param>
	public void Play(SoundID soundId, bool loop = false, bool isBg = false, float volume = 1)
	{
		if (!clips.TryGetValue(soundId, out var clip) && (clip = Load(soundId)) == null)
			Log.Error($"clip:{soundId} doesnt exist");
		if (clip == null || IsOn(background, clip))
			return;

		// An effect that still sounds begins again.
		Stop(soundId);
		if (isBg)
		{
			if (!Archive.GetOpenBgMusic())
				return;
			background?.Stop();
			backgroundVolume = volume;
			background = Audio.Play(clip, loop, fanfare is { isDone: false } ? volume * SteppedBack : volume, MusicFade);
			CurrentBgSound = soundId;
		}
		else if (Archive.GetOpenSoundEffect())
		{
			effects.RemoveAll(static v => !v.Playing);
			var pitch = balls.Contains(soundId) ? 1 + (Chance.Look.NextSingle() * 2 - 1) * Variation : 1;
			effects.Add(Audio.Play(clip, loop, volume, soundId == SoundID.Crowd_Rise ? BreathFade : 0, pitch));
			if (fanfares.Contains(soundId))
				StepBack(clip.Length);
		}
	}

	// The music makes room for a fanfare.
	void StepBack(float seconds)
	{
		Timer.Cancel(fanfare);
		SetBackgroundVolume(backgroundVolume * SteppedBack);
		fanfare = Timer.Register(seconds, () => SetBackgroundVolume(backgroundVolume), useRealTime: true);
	}

	void SetBackgroundVolume(float volume)
	{
		if (background != null)
			background.Volume = volume;
	}

	public bool IsSoundPlaying(SoundID soundid) => IsSoundPlaying(soundid, out _);

	/// <param name="isBg">whether it plays in the background</param>
	public bool IsSoundPlaying(SoundID soundid, out bool isBg)
	{
		var clip = clips.GetValueOrDefault(soundid);
		isBg = IsOn(background, clip);
		return isBg || effects.Exists(v => IsOn(v, clip));
	}

	/// <summary>Two ids can share one file, so the clips' names decide.</summary>
	static bool IsOn(Voice? voice, AudioClip? clip) => voice is { Playing: true } && clip != null && voice.Clip.Name == clip.Name;

	/// <summary>Stops an effect; the background goes on.</summary>
	public void Stop(SoundID soundid)
	{
		var clip = clips.GetValueOrDefault(soundid);
		foreach (var voice in effects)
			if (IsOn(voice, clip))
				voice.Stop();
	}

	public void StopBgSound() => background?.Stop();

	/// <summary>The background goes on.</summary>
	public void StopEffects()
	{
		foreach (var voice in effects)
			voice.Stop();
	}

	public void StopAllSounds()
	{
		StopEffects();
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
