/*
 * Plays the SoundID that matches the configured name, ignoring case, at volume 1 unless one is
 * set; an empty or unknown name is only logged.
 */
using Base;

namespace ZT4.Client;

/// <summary>Plays a sound once.</summary>
public sealed class MPlaySound : MechanismBase
{
	public override void Apply()
	{
		base.Apply();
		var name = GetText("soundName");
		if (name.Length == 0)
			Log.Error("sound name is empty");
		else if (Enum.TryParse<SoundID>(name, true, out var sound))
			SoundsManger.Instance.Play(sound, volume: GetText("soundVolume") is { Length: > 0 } volume ? ParseNumber(volume) : 1);
		else
			Log.Error($"no sound \"{name}\"");
	}
}
