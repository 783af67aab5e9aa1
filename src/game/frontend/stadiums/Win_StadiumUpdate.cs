/*
 * Opens with the skills of the newest unlocked stadium shown grey and locked, then runs a timed
 * routine that fades the locks, restores the colours and finally shows the button that closes the
 * window. Closing it dispatches a message and then runs the callback that was passed to Open.
 */
using System.Collections;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Tells the player that they have unlocked a new stadium, and which skills they can get there.</summary>
public sealed class Win_StadiumUpdate : UIWindowBase
{
	const float UnveilDelay = 0.5f, UnveilTime = 1.8f, LockTime = 2, ButtonDelay = 0.1f;

	/// <summary>Stadiums that also unlock new features of the game.</summary>
	static readonly int[] stadiumsWithFeatures = [2, 3];

	readonly List<Image> skillIconList = [], lockIconList = [];
	Action? callbackOnClose;
	int stadium;

	/// <summary>
	/// Escape works only once the button is visible, so the player can't leave during the
	/// animation.
	/// </summary>
	public override bool EscKeyBack => Node.FindChildRecursive("RewardButton") is { Active: true };

	/// <summary>
	/// OnOpen reads these arguments by position: the callback at index 0 and the previous stadium
	/// at index 1.
	/// </summary>
	public static void Open(int previousStadium, Action onClosed) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_StadiumUpdate, [onClosed, previousStadium]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		stadium = DataCenter.Instance.UnlockedMaxStaNum;
		callbackOnClose = paras.Get<Action>(0);
		EventLog.LogEvent("PVP_unlock_stadium", "stadium_id", stadium);
		this.SetSprite("StadiumIcon", StadiumHelper.GetStadiumIconPath((uint)stadium));
		this.SetSprite("Ground", StadiumManager.Instance.GetStadiumBgPath((uint)stadium));
		this.SetText("TitleText", TextManager.Instance.Fill(Texts.StadiumUnlocked, stadium));
		this.SetText("NameText", StadiumManager.Instance.getStadiumNameByLevel(stadium));
		this.SetButton("RewardButton", null, CloseWindow)!.Node.Active = false;

		// Covers every stadium passed since the previous one. Going from 1 to 3 gives news for 2
		// and 3, while going from 2 to 3 gives only 3.
		var newStadiums = Array.FindAll(stadiumsWithFeatures, number => paras.Get<int>(1) < number && number <= stadium);
		this.SetShown("News", newStadiums.Length > 0);
		this.ReplaceText("NewsText", string.Join(' ',
			newStadiums.Select(static number => (string)TextManager.Instance[$"TXT_NewStadium_{number}"])));

		// This row serves as the template: each new skill gets a copy of it, and the row itself is
		// hidden after the loop.
		var row = Node.FindChildRecursive("Skill")!;
		// Leave out skills that the player already owns.
		var newSkills = SkillManager.Instance.GetSkillWithStadium(stadium).Where(static s => SkillManager.Instance.GetSkillInfo(s.SkillId) == null);
		foreach (var skill in newSkills)
		{
			var copy = row.Copy(Node.FindChildRecursive("Content"));
			copy.Get<Text>("Name")!.Value = TextManager.Instance[skill.SkillData.Name];
			var icon = copy.Get<Image>("SkillIcon")!;
			icon.Sprite = ResourceManager.Instance.Load<Sprite>(skill.SkillData.GetIconPath());
			icon.Gray = 1;
			skillIconList.Add(icon);
			lockIconList.Add(copy.Get<Image>("LockIcon")!);
		}
		row.Active = false;
		Node.FindChildRecursive("UnlockedText")!.Active = skillIconList.Count > 0;
		WindowStartCourtine(Unveil());
		CoordinateSysExt.DoPunch(Node.FindChildRecursive("Window")!, 0.15f);
	}

	IEnumerator Unveil()
	{
		yield return Wait.Seconds(UnveilDelay);
		foreach (var icon in lockIconList)
			Tween.Fade(icon, 0, LockTime);
		foreach (var icon in skillIconList)
			Tween.Value(1, 0, UnveilTime, gray => icon.Gray = gray, icon.Node);
		// The fades run side by side, so this wait of 1.9 seconds counts from their start. The
		// button appears about 2.4 seconds after the routine began, just before the 2-second lock
		// fade ends.
		yield return Wait.Seconds(UnveilTime + ButtonDelay);
		Node.FindChildRecursive("RewardButton")!.Active = true;
	}

	public override void OnClose()
	{
		base.OnClose();
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgStadiumUpdateEnd));
		callbackOnClose?.Invoke();
	}
}
