/*
 * Offers to restore a lost streak for coins, a video or a ticket. PayCoins and Repair only send a
 * request, and the window stays open until ReciveMessage gets a reply saying that the streak is no
 * longer lost. That reply, the close button and the back key all run the continuation given to
 * OnOpen, so a waiting match can start whether or not the streak was restored.
 */
using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Lets the player restore a lost winning streak, for example with coins.</summary>
public sealed class Win_StreakLost : StreakWindow
{
	public const string Id = "Streak/Win_StreakLost";

	/// <summary>The price for restoring a lost winning streak, in coins.</summary>
	static uint Price
	{
		get
		{
			var stadium = DataCenter.Instance.AllStadiumsData.Stadiums.ElementAtOrDefault(DataCenter.Instance.UnlockedMaxStaNum - 1);
			// Multiplies before the integer division, which rounds down: with Awards at 100 and 3
			// wins, the price is 100 * 13 / 5 = 260. Without a matching stadium it is 0.
			return (stadium?.Awards ?? 0) * (uint)(Wins + 10) / 5;
		}
	}

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		SetContinuation(paras);
		ShowSteps();
		this.SetText("interrupText", TextManager.Instance.Fill("TXT_Winning_Streak_Interrupted", Wins));
		this.SetText("coinButtonText", Price.ToString(CultureInfo.InvariantCulture));
		this.SetButton("CloseButton", null, CloseAndContinue);
		this.SetButton("CoinRemainButton", null, PayCoins);
		this.SetButton("AdsRemainButton", null, static () => AdsManager.Instance.WatchVideo(VideoPlacement.LostStreak, Repair));
		if (!RemoveAdsBox.HasTicket(SpecialAdTicketType.WinningStreak) && Node.FindChildRecursive("AdTicketRoot") is { } ticketRoot)
			AdTicketBox.Init(ticketRoot, static () =>
			{
				Events.TicketChosen(VideoPlacement.LostStreak);
				Repair();
			});
		Events.VideoOffered(VideoPlacement.LostStreak);
		RemoveAdsBox.Init(Node.FindChildRecursive("AdsRemainButton")!, Repair, SpecialAdTicketType.WinningStreak);
	}

	static void Repair() => Activities.ReqeustFailContinue(true, ads: true);

	static void PayCoins()
	{
		// Missing player data counts as 0 coins.
		if (Price > (DataCenter.Instance.MyPlayerMsg?.BasicData?.CoinCount ?? 0))
			Win_LackAssets.Open(GetAssetsType.Coin);
		else
			Activities.ReqeustFailContinue(true, ads: false);
	}

	public override void ReciveMessage(IMessage message)
	{
		if (message is WinningStreakFailContinueMsg { Lose: false })
			CloseAndContinue();
	}

	public override void OnBackKey() => CloseAndContinue();

	public override void OnClose()
	{
		base.OnClose();
		// If the connection has broken, make the offer again.
		if (Connection.Instance.IsConnected && Activities.winningStreakRecordMsg.Lose)
			WinningStreak.SetOfferSeen(true);
		AdTicketBox.Release();
		RemoveAdsBox.Release();
	}
}
