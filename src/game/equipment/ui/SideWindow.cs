using Engine;

namespace ZT4.Client;

/// <summary>
/// Base class for windows that cover the wardrobe's lists. The player's character stays visible next to the window and tries on the item.
/// </summary>
public abstract class SideWindow : UIWindowBase
{
	/// <summary>
	/// Closes the window when the player clicks outside it. The click also activates the button at that position, such as another tab.
	/// </summary>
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
		if (Node.GetBelow<DragPlayerRotate>() is { } rotation)
			rotation.SetTarget(Player.GetMyPlayer()?.GetModel());
	}

	/// <summary>Opens the store with a chest at the top of the list. The back button returns to the wardrobe.</summary>
	protected static void GoToChest(int chest) => WardrobeNavigation.ToStore(StorePart.ChestStore, true, chest);
}
