using Engine;

namespace ZT4.Client;

/// <summary>A level's mark on the map: won with its stars, the player's own in gold, or still locked.</summary>
public sealed class VC_CheckPointItem : ViewComponetBase
{
	/// <summary>One for each place that the career leads through.</summary>
	static readonly string[] bgIcons = ["00", "01", "02"];

	int currLevel = 1;

	static PVEServer Career => PVEServer.Instance;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		Node.Get<Button>()!.SetClick(OnItemClicked);
	}

	public void UpdateIcon(int level)
	{
		currLevel = level;
		var (own, locked) = (level == Career.PlayerBaseLevel && !Career.AllLevelComplete(), level > Career.PlayerBaseLevel);
		Node.Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(locked ? "UI/kit/mark-lock" : "UI/Pve/" + bgIcons[Career.PlaceOf(level)]);
		Node normal = Node.Child("normalMark")!, current = Node.Child("currMark")!;
		(normal.Active, current.Active) = (!own, own);
		foreach (var mark in new[] { normal, current })
			mark.Write("markText", $"{level}");
		normal.SetShown("Lock", locked);
		normal.SetShown("Stars", !locked);
		if (locked && normal.Get<Text>("markText") is { } number)
		{
			number.Alpha = 0.85f;
			if (level > 99)
				number.FontSize *= 0.75f;
			number.Node.Rect!.AnchoredPosition -= new System.Numerics.Vector2(14, 0);
		}
	}

	/// <summary>What has been reached can be played again.</summary>
	public void OnItemClicked()
	{
		if (PVEManager.Instance.IsEntering)
			return;
		if (currLevel > Career.PlayerBaseLevel)
		{
			Win_SystemTip.Open(TextManager.Instance["TXT_PVE_LevelLocked"]);
			return;
		}
		Game.Instance.CurrSelectGameType = GAME_TYPE.GAME_PVE;
		Career.SelectBaseLevel = currLevel;
		if (Career.energy < 1)
		{
			Win_PveEnergy.Open();
			return;
		}
		ViewManager.Instance.CloseWindow(WindowID.Win_PVELevelSelect);
		PVEManager.Instance.Play();
	}
}
