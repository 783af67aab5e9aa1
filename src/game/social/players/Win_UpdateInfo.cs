/*
 * Runs a window with three steps, showing the node of one step at a time: viewing, editing and
 * confirming a new name. Edit opens the second step once the waiting time is over, Check decides
 * whether the entry is dropped, confirmed or sent at once, and Confirm sends it. The unsaved entry
 * lives in the input field and in the gender field, so Reset can discard it by reading the cached
 * player data again.
 */
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The window in which the player changes their name and gender.</summary>
public sealed class Win_UpdateInfo : UIWindowBase
{
	string gender = "";

	static PlayerData Me => DataCenter.Instance.MyPlayerMsg!.BasicData;

	string EnteredName => Node.Get<InputField>("InputNameField")!.Value;

	bool HasChanges => EnteredName != Me.Nickname || gender != Me.Gender;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("CloseBtn2", null, CloseWindow);
		this.SetButton("RedigerBtn", null, Edit);
		this.SetButton("CheckBtn", null, Check);
		this.SetButton("EnsureButton", null, Confirm);
		this.SetButton("CancleButton", null, Reset);
		this.SetButton("MaleBtn", null, () => Choose("male"));
		this.SetButton("FemaleBtn", null, () => Choose("female"));
		Reset();
	}

	void Reset()
	{
		Node.Get<InputField>("InputNameField")!.Value = Me.Nickname;
		this.SetText("NameText", Me.Nickname);
		Choose(Me.Gender);
		Show("BeforeUpdateName");
	}

	void Show(string step)
	{
		foreach (var name in (ReadOnlySpan<string>)["BeforeUpdateName", "LaterUpdateName", "ConfirmNameView"])
			Node.FindChildRecursive(name)!.Active = name == step;
		Node.FindChildRecursive("Genders")!.Active = step != "ConfirmNameView";
		// The gender buttons stay visible while viewing, but only react while editing.
		Node.Get<Button>("MaleBtn")!.Interactable = Node.Get<Button>("FemaleBtn")!.Interactable = step == "LaterUpdateName";
	}

	void Choose(string selected)
	{
		gender = selected;
		Highlight("MaleBtn", gender == "male");
		// Any value other than "male", even an empty one, highlights the female button, while the
		// gender field keeps the value as it is.
		Highlight("FemaleBtn", gender != "male");
	}

	void Highlight(string name, bool on)
	{
		var button = Node.FindChildRecursive(name)!;
		button.Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(on ? "UI/kit/tile-on" : "UI/kit/tile");
		foreach (var child in button.Children)
			if (child.Get<Image>() is { } image)
				image.Colour = Styles.Colour(on ? "night" : "white");
	}

	void Edit()
	{
		var wait = TimeSpan.FromSeconds(DataCenter.Instance.Login.changeNameRemainTime);
		if (wait > TimeSpan.Zero)
			Hint(TextManager.Instance.Fill(Texts.NameChangeWait, TimeHelper.FormatWait(wait)));
		else
			Show("LaterUpdateName");
	}

	static void Hint(string text) => Win_ChangeHint.Open(text);

	void Check()
	{
		if (EnteredName.Length == 0)
			Hint(TextManager.Instance[Texts.EnterName]);
		else if (!HasChanges)
			Reset();
		// Only a new name needs to be confirmed, because the player can't change it again for a few days.
		else if (EnteredName == Me.Nickname)
			Confirm();
		else
		{
			this.SetText("NewNickNameText", EnteredName);
			Show("ConfirmNameView");
		}
	}

	void Confirm()
	{
		// Check only rules out an empty name, so the other name rules apply here, also when only
		// the gender has changed.
		if (!PlayerName.IsValid(EnteredName))
		{
			Win_Hint.Open(TextManager.Instance[Texts.NameRules]);
			return;
		}
		Game.Instance.SendExternalMsg(new ChangePlayerDataMSg { Nickname = EnteredName, Gender = gender });
		(Me.Nickname, Me.Gender) = (EnteredName, gender);
		// Dispatched after the cached data has changed, so that handlers reading it find the new
		// name and gender.
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgRecievePlayerprofile));
		CloseWindow();
	}
}
