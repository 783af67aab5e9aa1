using System.Globalization;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Asks for confirmation before the player pays diamonds to remove the number from a jersey.</summary>
public sealed class TakeDownNumberConfirmWindow : UIWindowBase
{
	public static void Open(uint jerseyId) => ViewManager.Instance.OpenWindow(WindowID.Win_TakeDownNumberConfirm, [jerseyId]);

	uint jerseyId;

	JerseyNumberBaseData? Printed => NumberHelper.NumberBaseData(EquipManager.Instance.GetJerseyRecord(jerseyId));

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		jerseyId = paras.Get<uint>(0);
		if (Printed is not { } number)
			return;
		PrintedNumber.Show(this, number, "NumberBGImage");
		this.SetText("TipText", TextManager.Instance[Texts.TakeNumberOffQuestion]);
		this.SetText("CostText", number.RemoveCost.ToString(CultureInfo.InvariantCulture));
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("ConfirmButton", null, () =>
		{
			CloseWindow();
			if (WardrobeNavigation.Me?.Diamond >= number.RemoveCost)
				EquipManager.Instance.TakeDownNumber(jerseyId);
			else
				Win_LackAssets.Open(GetAssetsType.Gem);
		});
	}

	/// <summary>
	/// Closes this window if the number that the player wants to remove from the jersey has expired. The server removes expired numbers
	/// automatically, so the player doesn't have to pay for this.
	/// </summary>
	public override void OnStateChanged()
	{
		if (Printed == null)
			CloseWindow();
	}
}
