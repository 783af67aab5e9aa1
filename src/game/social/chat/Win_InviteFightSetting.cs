/*
 * Lets the player pick the rounds, wind and skills of a challenge and sends it to a chat channel.
 * SavedSettings holds these rules, not the window: each click writes a value at once and Refresh
 * redraws the buttons from there. Send reads the same values back, so cancelling the window still
 * keeps the chosen rules for next time.
 */
using Engine;

namespace ZT4.Client;

/// <summary>The window in which the player sets the rules for a challenge to a match.</summary>
public sealed class Win_InviteFightSetting : UIWindowBase
{
	const string RoundsKey = "InviteFightRounds", WindKey = "InviteWindOpen", SkillsKey = "InviteFightCanUseSkill";

	public static void Open(ChatType channel, Action onSent) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_InviteFightSetting, [channel, onSent]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		// The parameters have a fixed order, set in Open: the channel first, then the callback.
		var channel = paras.Get<ChatType>(0);
		var declaration = Node.Get<InputField>("DeclarationInputField")!;
		declaration.Value = SavedSettings.GetText("DeclarationText", TextManager.Instance[Texts.DefaultChallenge]);
		foreach (var (name, rounds) in (ReadOnlySpan<(string, int)>)[("OneRoundToggle", 1), ("ThreeRoundToggle", 3), ("FiveToggle", 5)])
			this.SetButton(name, null, () => Choose(RoundsKey, rounds));
		// Flips the stored value between 0 and 1, so this key must hold no other number.
		this.SetButton("WindToggle", null, () => Choose(WindKey, 1 - SavedSettings.GetInt(WindKey)));
		this.SetButton("SkillToggle", null, () => Choose(SkillsKey, 1 - SavedSettings.GetInt(SkillsKey)));
		this.SetButton("CancleButton", null, CloseWindow);
		this.SetButton("CloseButton", null, CloseWindow);
		// The text is read at the click, so Send gets what the player typed last and can close the
		// window first.
		this.SetButton("SureButton", null, () => Send(channel, declaration.Value, paras.Get<Action>(1)));
		Refresh();
	}

	void Choose(string key, int value)
	{
		SavedSettings.Set(key, value);
		Refresh();
	}

	void Refresh()
	{
		foreach (var (name, rounds) in (ReadOnlySpan<(string, int)>)[("OneRoundToggle", 1), ("ThreeRoundToggle", 3), ("FiveToggle", 5)])
		{
			// The default of 3 rounds must match the one in Send, or the highlighted button would
			// differ from the challenge that is sent.
			var chosen = SavedSettings.GetInt(RoundsKey, 3) == rounds;
			GiftHelper.Show(Node, name, chosen ? "UI/kit/tile-on" : "UI/kit/tile");
			Node.FindChildRecursive(name)!.GetBelow<Text>()!.Colour = Styles.Colour(chosen ? "night" : "white");
		}
		GiftHelper.Show(Node, "WindToggle", SavedSettings.GetInt(WindKey) == 1 ? "UI/kit/toggle-on" : "UI/kit/toggle-off");
		GiftHelper.Show(Node, "SkillToggle", SavedSettings.GetInt(SkillsKey) == 1 ? "UI/kit/toggle-on" : "UI/kit/toggle-off");
	}

	void Send(ChatType channel, string declaration, Action? onSent)
	{
		CloseWindow();
		var (rounds, wind, skills) = (SavedSettings.GetInt(RoundsKey, 3), SavedSettings.GetInt(WindKey) == 1, SavedSettings.GetInt(SkillsKey) == 1);
		// The callback runs only if Challenge returns true and the channel is World.
		if (ChatManager.Challenge(channel, declaration, rounds, wind, skills) && channel == ChatType.World)
			onSent?.Invoke();
	}
}
