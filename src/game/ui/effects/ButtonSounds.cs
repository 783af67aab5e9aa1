using Engine;

namespace ZT4.Client;

/// <summary>Plays a sound when a button or toggle is clicked.</summary>
public sealed class ButtonSounds : Component
{
	Button? button;
	Toggle? toggle;

	/// <summary>The sound of the button, which depends on the button's name by default.</summary>
	public SoundID? soundId { get; set; }

	protected override void OnEnabled() => StartRoutine(Register());

	// Wait a frame, because the sound depends on the button's name, which may still change.
	System.Collections.IEnumerator Register()
	{
		yield return null;
		soundId ??= ChooseSound(Node.Name.ToLowerInvariant());
		if (button != null)
			button.Clicking -= Play;
		if (toggle != null)
			toggle.Changed -= Play;
		(button, toggle) = (Get<Button>(), Get<Toggle>());
		if (soundId == SoundID.None)
			yield break;
		if (button != null)
			button.Clicking += Play;
		if (toggle != null)
			toggle.Changed += Play;
	}

	/// <summary>Selects a sound by the name of a button.</summary>
	public static SoundID ChooseSound(string name)
	{
		var sound = SoundID.Button_In;
		if (NameContainsAny("buybtn", "buybutton"))
			sound = SoundID.button_shop;
		if (NameContainsAny("back", "canc", "close", "exit"))
			sound = SoundID.button_back;
		if (NameContainsAny("stadiumenterbutton"))
			sound = SoundID.kick_ball;
		return NameContainsAny("skillbutton", "openchestshow") ? SoundID.None : sound;

		bool NameContainsAny(params ReadOnlySpan<string> parts)
		{
			foreach (var part in parts)
				if (name.Contains(part, StringComparison.Ordinal))
					return true;
			return false;
		}
	}

	void Play() => SoundsManger.Instance.Play(soundId!.Value);

	void Play(bool on) => Play();
}
