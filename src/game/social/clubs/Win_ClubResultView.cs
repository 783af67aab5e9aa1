/*
 * Shows how the player's club did in a settled competition and what the player won. Open passes
 * the result to OnOpen, which fills the texts and gives the base window the reward mail if there
 * are coins or diamonds. OnClose stores the result in the login data if the player hasn't
 * confirmed it.
 */
using System.Globalization;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Shows the result of the player's club in last week's competition between clubs.</summary>
public sealed class Win_ClubResultView : PrizeWindow
{
	ClubMatchSettledMsg result = new();

	public static void Open(ClubMatchSettledMsg result) => ViewManager.Instance.OpenWindow(WindowID.Win_ClubResultView, [result]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		result = paras.Get<ClubMatchSettledMsg>(0) ?? new();
		var club = DataCenter.Instance.Login.myClubDataMsg?.Club;
		ClubHelper.ShowEmblem(Node, club);
		this.SetText("ClubName", club?.ClubName ?? "");
		VC_LeaguePlayerItem.ShowPlace(Node, result.LastPlace);
		this.SetText("ScoreValue", GetValueHelper.Instance.GetValue(result.LastClubFans));
		var won = result.AwardCoinCount > 0 || result.AwardDiamondCount > 0;
		// Without coins or diamonds there is no mail to hand over, and the NoReward part is shown.
		SetPrize(won ? EmailManager.Instance.ClubRewardMail : null);
		this.SetShown("Reward", won);
		this.SetShown("NoReward", !won);
		this.SetText("Coin", result.AwardCoinCount.ToString(CultureInfo.InvariantCulture));
		this.SetText("Diamond", result.AwardDiamondCount.ToString(CultureInfo.InvariantCulture));
	}

	public override void OnClose()
	{
		base.OnClose();
		if (!IsConfirmed)
			DataCenter.Instance.Login.KeepClubResult(result);
	}
}
