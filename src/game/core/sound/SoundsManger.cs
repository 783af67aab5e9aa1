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

	readonly Dictionary<SoundID, AudioClip?> clips = [];
	readonly List<Voice> effects = [];
	Voice? background;

	/// <summary>The last track that was started in the background.</summary>
	public SoundID CurrentBgSound { get; set; }

	public void Play(SoundID soundId, bool loop = false, bool isBg = false)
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
			background = Audio.Play(clip, loop, fade: MusicFade);
			CurrentBgSound = soundId;
		}
		else if (Archive.GetOpenSoundEffect())
		{
			effects.RemoveAll(static v => !v.Playing);
			effects.Add(Audio.Play(clip, loop));
		}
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
