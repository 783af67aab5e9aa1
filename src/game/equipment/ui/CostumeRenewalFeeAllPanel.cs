using System.Globalization;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Asks before all parts of a costume that have run out are renewed for diamonds.</summary>
public sealed class CostumeRenewalFeeAllPanel : UIWindowBase
{
	public static void Open(uint costumeId, Action confirmed) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_ConfirmCostumeRenewalFeeAll, [costumeId, confirmed]);

	/// <param name="paras">the costume and what OK does</param>
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("CloseButton", null, CloseWindow);
		var costumeId = paras.Get<uint>(0);
		var cost = EquipManager.Instance.CalcAllPassDueRenewalFeeCost(out var count, costumeId);
		if (count < 1)
		{
			Log.Error("[Costume] no costume need renewal");
			return;
		}
		this.SetText("DiamondCostText", cost.ToString(CultureInfo.InvariantCulture));
		if (WardrobeWays.Me?.Diamond < cost)
		{
			CloseWindow();
			Win_LackAssets.Open(GetAssetsType.Gem);
			return;
		}
		this.SetText("DescText", TextManager.Instance[Texts.RenewAllQuestion]);
		this.SetButton("ConfirmButton", null, () =>
		{
			paras.Get<Action>(1)?.Invoke();
			Stored.Set("Tiped" + costumeId, 0);
			CloseWindow();
		});
	}
}
