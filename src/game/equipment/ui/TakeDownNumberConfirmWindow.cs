using System.Globalization;

namespace ZT4.Client;

/// <summary>Asks before a number comes off, which costs diamonds.</summary>
public sealed class TakeDownNumberConfirmWindow : UIWindowBase
{
	public static void Open(uint jerseyId) => ViewManager.Instance.OpenWindow(WindowID.Win_TakeDownNumberConfirm, [jerseyId]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		var jerseyId = paras.Get<uint>(0);
		if (NumberHelper.NumberBaseData(EquipManager.Instance.GetJerseyRecord(jerseyId)) is not { } number)
			return;
		PrintedNumber.Show(this, number, "NumberBGImage");
		this.SetText("TipText", TextManager.Instance["TXT_00943"]);
		this.SetText("CostText", number.RemoveCost.ToString(CultureInfo.InvariantCulture));
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("ConfirmButton", null, () =>
		{
			CloseWindow();
			if (WardrobeWays.Me?.Diamond >= number.RemoveCost)
				EquipManager.Instance.TakeDownNumber(jerseyId);
			else
				Win_LackAssets.Open(GetAssetsType.Gem);
		});
	}
}
