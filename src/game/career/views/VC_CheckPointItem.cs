using Engine;

namespace ZT4.Client;

/// <summary>The icon of a level on the career map, which shows whether the level is won, current or locked.</summary>
public sealed class VC_CheckPointItem : ViewComponetBase
{
	/// <summary>The names of the background images, one for each scene of the career.</summary>
	static readonly string[] bgIcons = ["00", "01", "02"];

	/// <summary>On the career map, levels 10, 20, 30 and so on get a pennant when the player has won them.</summary>
	const int PennantInterval = 10;

	/// <summary>The scale of the selected level's mark.</summary>
	const float ChosenScale = 1.2f;

	static PVEServer Career => PVEServer.Instance;

	/// <param name="onChosen">The action to run when the player clicks on a level that they have reached</param>
	public void Show(int level, Action<int> onChosen)
	{
		UpdateIcon(level);
		SetChosen(false);
		this.SetShown("Pennant", level % PennantInterval == 0 && Career.HasWon(level));
		Node.Get<Button>()!.SetClick(() =>
		{
			if (level > Career.PlayerBaseLevel)
				Win_SystemTip.Open(TextManager.Instance["TXT_PVE_LevelLocked"]);
			else
				onChosen(level);
		});
	}

	public void SetChosen(bool chosen)
	{
		this.SetShown("Chosen", chosen && !Node.Child("currMark")!.Active);
		Node.LocalScale = new(chosen ? ChosenScale : 1);
	}

	void UpdateIcon(int level)
	{
		var (isCurrent, isLocked) = (level == Career.PlayerBaseLevel && !Career.AllLevelComplete(), level > Career.PlayerBaseLevel);
		Node.Get<Image>()!.Sprite = ResourceManager.Instance.Load<Sprite>(isLocked
			? "UI/kit/mark-lock"
			: "UI/Pve/" + bgIcons[Career.GetSceneIndex(level)]);
		Node normal = Node.Child("normalMark")!, current = Node.Child("currMark")!;
		(normal.Active, current.Active) = (!isCurrent, isCurrent);
		foreach (var mark in new[] { normal, current })
			mark.ReplaceText("markText", $"{level}");
		normal.SetShown("Lock", isLocked);
		normal.SetShown("Stars", !isLocked);
		if (isLocked && normal.Get<Text>("markText") is { } number)
		{
			number.Alpha = 0.85f;
			if (level > 99)
				number.FontSize *= 0.75f;
			number.Node.Rect!.AnchoredPosition -= new System.Numerics.Vector2(14, 0);
		}
	}
}
