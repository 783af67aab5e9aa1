using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Lets players collect the hat-trick pack for free after they have logged in on three days. Only shown if no payment service is available.
/// Otherwise, the pack is for sale on the event page.
/// </summary>
public sealed class VC_HatDays : ViewComponetBase
{
	const int Days = 3;

	/// <summary>The player's progress towards the free hat-trick pack, or null if they can't get it.</summary>
	public static HatPackGetRecord? Record =>
		StoreManager.Instance.HatpackRecord is { Ishaveget: false } record && !PayManager.Instance.CanPay ? record : null;

	/// <summary>
	/// Whether the player can collect the free pack now. This is possible from the third day on which they have logged in.
	/// </summary>
	public static bool CanClaim => Record is { TodayHaveLogin: false } record && record.Haveloginday >= record.Maxday;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		for (var day = 1; day <= Days; day++)
			Node.FindChildRecursive("Day" + day)?.ReplaceText("DateText", TextManager.Instance.Fill(Texts.DayNumber, day));
		this.SetButton("ClaimButton", null, () =>
		{
			Game.Instance.SendExternalMsg(new GetHatPack());
			ViewManager.Instance.OpenCircleLoadingWindow();
		});
		Refresh();
	}

	void Refresh()
	{
		var claimed = StoreManager.Instance.HatpackRecord is { Ishaveget: true };
		var loggedInDays = claimed ? Days : StoreManager.Instance.HatpackRecord?.Haveloginday ?? 0;
		for (var day = 1; day <= Days; day++)
			if (Node.FindChildRecursive("Day" + day) is { } tile)
			{
				tile.SetShown("Tick", day <= loggedInDays);
				tile.SetShown("Light", day == loggedInDays + 1 && CanClaim);
			}
		var button = Node.Get<Button>("ClaimButton")!;
		button.Interactable = !claimed && CanClaim;
		button.Label!.Value = TextManager.Instance[claimed || CanClaim ? Texts.Claim : "TXT_Tomorrow"];
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		// A new day has started.
		if (message is HatPackGetRecord)
			Refresh();
		if (message is not GetHatPack answer)
			return;
		ViewManager.Instance.CloseCircleLoadingWindow();
		if (!answer.IsSuccessed)
			return;
		Events.LoggedInThreeDays();
		ReceiveRewardHandler.HandleGiftpackageReward([.. answer.Hatpack.PackageContent]);
		Refresh();
	}
}
