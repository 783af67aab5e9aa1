using Zt4Proto;

namespace ZT4.Client;

/// <summary>Where the wardrobe sends a player who lacks something.</summary>
static class WardrobeNavigation
{
	public static PlayerData? Me => DataCenter.Instance.MyPlayerMsg?.BasicData;

	/// <summary>Above the wardrobe, so that the way back leads to it.</summary>
	public static void ToStore(params object?[] paras) => ViewManager.Instance.OpenView(ViewID.NewStoreView, paras);

	/// <summary>To the shelf on which balls or gloves lie, also above the wardrobe.</summary>
	/// <param name="item">shines there</param>
	public static void ToEquipmentStore(Part part, uint item = 0) =>
		ViewManager.Instance.OpenView(ViewID.StoreView, part == Part.Gloves ? StorePart.GlovesStore : StorePart.BallStore, item);

	/// <summary>Before the equipment view opens the camera moves aside for it.</summary>
	public static void ToWardrobe(params object?[] paras)
	{
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgOpenEquipView));
		ViewManager.Instance.SwitchView(ViewID.PlayerShowView, paras);
	}
}
