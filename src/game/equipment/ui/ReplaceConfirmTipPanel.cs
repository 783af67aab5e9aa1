/*
 * Shows the new number and the one already on the jersey, whose RemoveCost is the price of
 * replacing it. This window only compares that price with the player's diamonds; the callback
 * passed to Open does the replacing.
 */
using System.Globalization;

namespace ZT4.Client;

/// <summary>Asks for confirmation before the player pays diamonds to replace the number on a jersey.</summary>
public sealed class ReplaceConfirmTipPanel : UIWindowBase
{
	public static void Open(uint numberId, uint jerseyId, Action onConfirmed) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_ReplaceNumberConfirm, [numberId, jerseyId, onConfirmed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		if (EquipManager.Instance.GetNumberBaseData(paras.Get<uint>(0)) is not { } number
			|| NumberHelper.NumberBaseData(EquipManager.Instance.GetJerseyRecord(paras.Get<uint>(1))) is not { } old)
			return;
		PrintedNumber.Show(this, number, "NumberBGImage1", "NumberText1", "NumberIcon1");
		PrintedNumber.Show(this, old, "NumberBGImage2", "NumberText2", "NumberIcon2");
		this.SetText("TipText", TextManager.Instance[Texts.ReplaceNumberQuestion]);
		this.SetText("DiamondCostText", old.RemoveCost.ToString(CultureInfo.InvariantCulture));
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("ConfirmButton", null, () =>
		{
			CloseWindow();
			// Having exactly the cost is enough. Without a player record the comparison with null
			// is false, so the click opens the window for missing assets.
			if (WardrobeNavigation.Me?.Diamond >= old.RemoveCost)
				paras.Get<Action>(2)?.Invoke();
			else
				Win_LackAssets.Open(GetAssetsType.Gem);
		});
	}
}
