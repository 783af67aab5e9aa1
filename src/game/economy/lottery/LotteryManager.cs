using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Stores the prizes of the two lucky wheels and the player's free spins. Players pay for the diamond wheel with diamonds, and for the chip
/// wheel with chips.
/// </summary>
public sealed class LotteryManager : Singleton<LotteryManager>, IGameMessageReceiver
{
	const string NextAdsTimeKey = "LotteryNextAdsTime";

	/// <summary>
	/// The number of free spins of the diamond wheel per day. For each one except the first, the player has to watch a video.
	/// </summary>
	public const int FreeSpins = 3;

	/// <summary>The price of a spin of the diamond wheel, in diamonds.</summary>
	public const int GemPrice = 10;

	/// <summary>The price of a spin of the chip wheel, in chips.</summary>
	public const int ChipPrice = 100;

	public int chipCount { get; private set; }

	/// <summary>How many more times the player can spin the chip wheel by watching a video today.</summary>
	public int canFreeLottery { get; private set; }

	/// <summary>The prizes of both lucky wheels.</summary>
	public LoteryAllInfoMsg? LotteryInfo { get; private set; }

	/// <summary>Free spins of the lucky wheel that the player got as a reward.</summary>
	public int otherFreeLottery { get; private set; }

	/// <summary>The remaining free spins of the diamond wheel today.</summary>
	public int FreeGemLotteryCounts { get; private set; }

	/// <summary>When the player can watch another video for a free spin of the diamond wheel, in seconds since 1970 (local time).</summary>
	public long CountDownTime
	{
		get => SavedSettings.GetInt(NextAdsTimeKey);
		set => SavedSettings.Set(NextAdsTimeKey, (int)value);
	}

	public bool HasFreeSpin => otherFreeLottery > 0 || FreeGemLotteryCounts > 0 && TimeHelper.Now > CountDownTime;

	/// <summary>Updates the number of free spins when the player spins a lucky wheel, without waiting for the server.</summary>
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
			case LoteryMsg result:
				if (result.LoteryType == LoteryType.GemLotery)
					FreeGemLotteryCounts = result.FreeTimes;
				else
					canFreeLottery = result.FreeTimes;
				if (ViewManager.Instance.TryGetWindow<Win_Lottery>() == null)
					Win_Lottery.HoldBackPrize(result)?.Invoke();
				break;
			case PlayerChipInfo chips:
				chipCount = Math.Max(0, chips.Count);
				if (chips.OtherFreeTimes >= 0)
					otherFreeLottery = chips.OtherFreeTimes;
				break;
		}
	}
}
