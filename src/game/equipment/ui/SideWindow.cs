using Engine;

namespace ZT4.Client;

/// <summary>A window over the wardrobe's lists. The player beside it stays in the light and tries on what it is about.</summary>
public abstract class SideWindow : UIWindowBase
{
	/// <summary>A press beside it is meant for what lies there, such as the next tab.</summary>
	public override Action? ClickAction => () =>
	{
		CloseWindow();
		UIPointer.Hit(Pointer.Position)?.GetAbove<Button>()?.Click();
	};

	public override void OnInit()
	{
		base.OnInit();
		if (_inited)
			return;
		_inited = true;
		PlayerShowView.Instance.Live()?.MeasureLists();
		EquipPartHelper.UpdateWindowShrink(Node.Rect!);
		this.SetButton("CloseButton", null, CloseWindow);
		if (Node.GetBelow<DragPlayerRotate>() is { } hand)
			hand.SetTarget(Player.GetMyPlayer()?.GetModel());
	}

	/// <summary>Leads to the store's chests, one of them first. The way back leads here.</summary>
	protected static void GoToChest(int chest) => WardrobeNavigation.ToStore(StorePart.ChestStore, true, chest);
}
