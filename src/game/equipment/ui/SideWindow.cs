using Engine;

namespace ZT4.Client;

/// <summary>Base class for windows that cover the wardrobe's lists, but not the player's character.</summary>
public abstract class SideWindow : UIWindowBase
{
	/// <summary>
	/// Closes the window when the player clicks outside it. If they clicked on a button, the button reacts to the same click.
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

	/// <summary>Opens the store and scrolls to a chest.</summary>
	protected static void GoToChest(int chestId) => WardrobeNavigation.ToStore(StorePart.ChestStore, true, chestId);
}
