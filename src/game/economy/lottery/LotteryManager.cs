using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The two lucky wheels: what lies on them, and the turns that cost nothing. The server decides where it stops.</summary>
public sealed class LotteryManager : Singleton<LotteryManager>, IGameMessageReceiver
{
	const string NextAdsTime = "LotteryNextAdsTime";

	/// <summary>So many free turns a day: the first one needs no film.</summary>
	public const int FreeSpins = 3;

	/// <summary>Diamonds for a turn when none is free any more, and chips for one of the other wheel.</summary>
	public const int Price = 10, ChipPrice = 100;

	public int chipCount { get; private set; }

	/// <summary>Turns of the chip wheel that can still be had for a film today.</summary>
	public int canFreeLottery { get; private set; }

	/// <summary>Null until the server has sent it.</summary>
	public LoteryAllInfoMsg? LotteryInfo { get; private set; }

	/// <summary>Free turns that came from elsewhere. They go first.</summary>
	public int otherFreeLottery { get; private set; }

	/// <summary>Turns of the day that cost nothing.</summary>
	public int FreeGemLotteryCounts { get; private set; }

	/// <summary>Second of the local clock until which the next turn for a film waits. Games before this one have set it.</summary>
	public long CountDownTime
	{
		get => Stored.GetInt(NextAdsTime);
		set => Stored.Set(NextAdsTime, (int)value);
	}

	public bool HasFreeSpin => otherFreeLottery > 0 || FreeGemLotteryCounts > 0 && TimeHelper.Now > CountDownTime;

	/// <summary>A turn has begun; the server's answer tells how many are left.</summary>
	public void UseSpin(bool forGems, bool byVideo)
	{
		if (byVideo && !forGems)
			canFreeLottery--;
		else if (otherFreeLottery > 0)
			otherFreeLottery = 0;
		else if (forGems && FreeGemLotteryCounts > 0)
			FreeGemLotteryCounts--;
	}

	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case LoteryAllInfoMsg info:
				LotteryInfo = info;
				FreeGemLotteryCounts = info.GemLotery?.FreeTimes ?? 0;
				canFreeLottery = info.OridinaryLotery?.FreeTimes ?? 0;
				break;
			case LoteryMsg turned:
				if (turned.LoteryType == LoteryType.GemLotery)
					FreeGemLotteryCounts = turned.FreeTimes;
				else
					canFreeLottery = turned.FreeTimes;
				if (ViewManager.Instance.TryGetWindow<Win_Lottery>() == null)
					Win_Lottery.ShowPrize(turned);
				break;
			case PlayerChipInfo chips:
				chipCount = Math.Max(0, chips.Count);
				if (chips.OtherFreeTimes >= 0)
					otherFreeLottery = chips.OtherFreeTimes;
				break;
		}
	}
}
