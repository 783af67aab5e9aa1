using Zt4Proto;

namespace ZT4.Client;

/// <summary>Opens the wardrobe, and the shops to which the wardrobe's buttons lead.</summary>
static class WardrobeNavigation
{
	public static PlayerData? Me => DataCenter.Instance.MyPlayerMsg?.BasicData;

	/// <summary>Opens the store from the wardrobe.</summary>
	public static void ToStore(params object?[] paras) => ViewManager.Instance.OpenView(ViewID.NewStoreView, paras);

	/// <summary>Opens the equipment shop for balls or gloves. The shop's back button returns to the wardrobe.</summary>
	/// <param name="itemId">The id of the item to highlight, or 0 for none</param>
	public static void ToEquipmentStore(Part part, uint itemId = 0) =>
		ViewManager.Instance.OpenView(ViewID.StoreView, part == Part.Gloves ? StorePart.GlovesStore : StorePart.BallStore, itemId);

	/// <summary>Moves the camera to the wardrobe and opens it.</summary>
	public static void ToWardrobe(params object?[] paras)
	{
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgOpenEquipView));
		ViewManager.Instance.SwitchView(ViewID.PlayerShowView, paras);
	}
}
