using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Events that run for a time, such as the winning streak.</summary>
public sealed partial class ActivityManager : Singleton<ActivityManager>, IGameMessageReceiver
{
	/// <summary>What watching an advertisement can bring; null until the server has told.</summary>
	public RandAdsConfig? RandomAdsConfig { get; private set; }

	/// <summary>The bonus that runs now, and the UTC second of its end.</summary>
	public int CurrentRandomAdsId { get; private set; }

	public long DurationEndTime { get; private set; }

	/// <summary>Null until the server has told.</summary>
	public WinningStreakRecordMsg? winningStreakRecordMsg { get; private set; }

	public bool enableWinningStreak { get; private set; }

	public bool IsStreakComplete => winningStreakRecordMsg?.Complete == true;

	/// <summary>The free energy of the day and of the night.</summary>
	public DailyEnergyItem? Am_Item { get; private set; }

	public DailyEnergyItem? Pm_Item { get; private set; }

	/// <summary>The player has been there for five minutes since the offers came.</summary>
	public bool HavePlayFiveMinutes { get; private set; } = true;

	public IEnumerator FiveMinutesRecords()
	{
		HavePlayFiveMinutes = false;
		yield return Wait.Seconds(300);
		HavePlayFiveMinutes = true;
	}

	public bool HaveEnergyCanGet() => CanGet(Am_Item) || CanGet(Pm_Item);

	static bool CanGet(DailyEnergyItem? item) => item is { IsGetted: false } && TimeHelper.LocalTime.Hour is var hour && item.StartTime < hour && hour < item.EndTime;

	public RandAdsItem? GetRandomAdsItem(int id) => RandomAdsConfig?.Items.FirstOrDefault(i => i.Id == id);

	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case ClientInnerMsg { Opcode: OPCODE_GAME.MsgLoadServerConfig }:
				enableWinningStreak = Application.TryGetConfigValue<bool>("enable_winning_streak", out var on) && on;
				break;
			case RandAdsConfig config: RandomAdsConfig = config; break;
			case WinningStreakRecordMsg record: winningStreakRecordMsg = record; break;
			case DailyEnergyInit slots:
				Am_Item = slots.AllData.FirstOrDefault(i => i.Id == 1);
				Pm_Item = slots.AllData.FirstOrDefault(i => i.Id == 2);
				break;
			case StartAdsAddition addition: (CurrentRandomAdsId, DurationEndTime) = (addition.Id, addition.EndTime); break;
		}
	}
}
