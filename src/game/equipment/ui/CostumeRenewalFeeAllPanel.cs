using System.Globalization;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Asks for confirmation before the player renews all expired parts of a costume for diamonds.</summary>
public sealed class CostumeRenewalFeeAllPanel : UIWindowBase
{
	uint costumeId;

	/// <summary>The price on display, in diamonds.</summary>
	int price;

	public static void Open(uint costumeId, Action onConfirmed) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_ConfirmCostumeRenewalFeeAll, [costumeId, onConfirmed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("CloseButton", null, CloseWindow);
		costumeId = paras.Get<uint>(0);
		var cost = EquipManager.Instance.CalcAllPassDueRenewalFeeCost(out var count, costumeId);
		if (count < 1)
		{
			Log.Error("[Costume] no costume need renewal");
			return;
		}
		if (!ShowPrice(cost))
			return;
		this.SetText("DescText", TextManager.Instance[Texts.RenewAllQuestion]);
		this.SetButton("ConfirmButton", null, () =>
		{
			paras.Get<Action>(1)?.Invoke();
			SavedSettings.Set("Tiped" + costumeId, 0);
			CloseWindow();
		});
	}

	/// <summary>Shows the price for renewing the costume, or closes the window if the player can't afford it.</summary>
	bool ShowPrice(int cost)
	{
		price = cost;
		this.SetText("DiamondCostText", cost.ToString(CultureInfo.InvariantCulture));
		if (WardrobeNavigation.Me is not { } me || me.Diamond >= cost)
			return true;
		CloseWindow();
		Win_LackAssets.Open(GetAssetsType.Gem);
		return false;
	}

	// Updates the price for renewing all expired parts of the costume, because another part may expire while this window is open.
	public override void OnRenderUpdate()
	{
		base.OnRenderUpdate();
		if (EquipManager.Instance.CalcAllPassDueRenewalFeeCost(out _, costumeId) is var cost && cost > price)
			ShowPrice(cost);
	}
}
