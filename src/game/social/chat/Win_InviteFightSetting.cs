using Engine;

namespace ZT4.Client;

/// <summary>The window in which the player sets the rules for a challenge to a match.</summary>
public sealed class Win_InviteFightSetting : UIWindowBase
{
	const string Rounds = "InviteFightRounds", Wind = "InviteWindOpen", Skills = "InviteFightCanUseSkill";

	public static void Open(ChatType channel, Action sent) => ViewManager.Instance.OpenWindow(WindowID.Win_InviteFightSetting, [channel, sent]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		var channel = paras.Get<ChatType>(0);
		var words = Node.Get<InputField>("DeclarationInputField")!;
		words.Value = Stored.GetText("DeclarationText", TextManager.Instance[Texts.DefaultChallenge]);
		foreach (var (name, rounds) in (ReadOnlySpan<(string, int)>)[("OneRoundToggle", 1), ("ThreeRoundToggle", 3), ("FiveToggle", 5)])
			this.SetButton(name, null, () => Choose(Rounds, rounds));
		this.SetButton("WindToggle", null, () => Choose(Wind, 1 - Stored.GetInt(Wind)));
		this.SetButton("SkillToggle", null, () => Choose(Skills, 1 - Stored.GetInt(Skills)));
		this.SetButton("CancleButton", null, CloseWindow);
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("SureButton", null, () => Send(channel, words.Value, paras.Get<Action>(1)));
		Refresh();
	}

	void Choose(string key, int value)
	{
		Stored.Set(key, value);
		Refresh();
	}

	void Refresh()
	{
		foreach (var (name, rounds) in (ReadOnlySpan<(string, int)>)[("OneRoundToggle", 1), ("ThreeRoundToggle", 3), ("FiveToggle", 5)])
		{
			var chosen = Stored.GetInt(Rounds, 3) == rounds;
			GiftHelper.Show(Node, name, chosen ? "UI/kit/tile-on" : "UI/kit/tile");
			Node.FindChildRecursive(name)!.GetBelow<Text>()!.Colour = Styles.Colour(chosen ? "night" : "white");
		}
		GiftHelper.Show(Node, "WindToggle", Stored.GetInt(Wind) == 1 ? "UI/kit/toggle-on" : "UI/kit/toggle-off");
		GiftHelper.Show(Node, "SkillToggle", Stored.GetInt(Skills) == 1 ? "UI/kit/toggle-on" : "UI/kit/toggle-off");
	}

	void Send(ChatType channel, string words, Action? sent)
	{
		CloseWindow();
		if (ChatManager.Challenge(channel, words, Stored.GetInt(Rounds, 3), Stored.GetInt(Wind) == 1, Stored.GetInt(Skills) == 1)
			&& channel == ChatType.World)
			sent?.Invoke();
	}
}
