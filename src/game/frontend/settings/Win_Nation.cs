/*
 * Builds a grid of flags and marks the one whose country code matches the player's. A click only
 * changes the local selection and the flag in the settings window. The choice reaches the server
 * and the player data through SendNation, which runs when the window closes or the game quits.
 */
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player choose the flag of their country.</summary>
public sealed class Win_Nation : UIWindowBase
{
	const int Columns = 4;

	/// <summary>
	/// The code of the selected flag, which stays unsaved until SendNation runs. It is empty if the
	/// player has no country yet.
	/// </summary>
	string shortNationName = "";

	static PlayerData? Me => DataCenter.Instance.MyPlayerMsg?.BasicData;

	/// <summary>Returns the country code of a flag.</summary>
	public static string CodeOf(string flagName) => flagName switch
	{
		"England" => "GB1",
		"Wales" => "GB2",
		"Scotland" => "GB3",
		"NORTHERN_IRELAND" => "GB4",
		_ => CountryInfo.LongToShort(flagName),
	};

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		shortNationName = Me?.Nation ?? "";
		this.SetButton("CloseNationButton", null, CloseWindow);
		if (Node.FindChildRecursive("ChooseNationContent") is not { } content
			|| ResourceManager.Instance.Load<SpriteReferences>("UI/Country")?.spriteReferences is not { } flags)
			return;

		// The position of the selected flag, counted from 1 among the rows that could be spawned.
		// It stays 0 if no flag matches.
		var selectedNumber = 0;
		List<Node> marks = [];
		foreach (var flag in flags)
		{
			if (Assets.Spawn("UIPrefab/ViewComponet/NationButtonItem", content) is not { } row)
				continue;
			var (mark, button, code) = (row.FindChildRecursive("BG")!, row.GetBelow<Button>()!, CodeOf(Path.GetFileName(flag.Name)));
			button.Get<Image>()!.Sprite = flag;
			marks.Add(mark);
			mark.Active = code == shortNationName;
			if (mark.Active)
				selectedNumber = marks.Count;
			button.SetClick(() =>
			{
				foreach (var otherMark in marks)
					otherMark.Active = otherMark == mark;
				shortNationName = code;
				if (Win_Settings.nationImage.Live() is { } flagImage)
					flagImage.Sprite = flag;
			});
		}
		// Scrolls by rows of four. For example, flag 6 of 20 is in row 2 of 5, which gives 1 - 2/5
		// = 0.6. Without a selected flag the result is 1.
		if (Node.GetBelow<ScrollRect>() is { } scroll)
			scroll.NormalizedPosition =
				new(0, 1 - MathF.Ceiling(selectedNumber / (float)Columns) / MathF.Ceiling(marks.Count / (float)Columns));
	}

	public override void OnClose()
	{
		base.OnClose();
		if (Me?.Nation == shortNationName)
			return;
		SendNation();
		AdsManager.Instance.ShowInterstitialAds("close_Nation");
	}

	/// <summary>Saves the selected country flag if the player quits the game while this window is open.</summary>
	protected override void OnQuit() => SendNation();

	/// <summary>
	/// Updates the local data together with sending, so a second call finds no difference and sends
	/// nothing.
	/// </summary>
	void SendNation()
	{
		if (Me is not { } me || me.Nation == shortNationName)
			return;
		Game.Instance.SendWhenConnected(new ChangeUserNation { NationName = shortNationName });
		me.Nation = shortNationName;
	}
}
