using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Keeps track of packs that players can only buy for a limited time. Most of them cost real money.</summary>
public sealed class IapPackManager : Singleton<IapPackManager>, IGameMessageReceiver
{
	const float MaxFreePrice = 0.001f;

	readonly List<IapPackType> packNews = [];
	IapPackConfigMsg? iapPackConfigMsg;
	IapCycelPackRecordMsg? iapCyclePackRecordMsg;

	/// <summary>The temporary packs that the player can buy or has bought. Null until the server sends them.</summary>
	public IapPackRecordMsg? iapPackRecordMsg { get; private set; }

	/// <summary>
	/// The daily packs in the store, each with the level that the player can buy next. Packs that are sold out stay in the list.
	/// </summary>
	public List<IapCyclePackConfg> currDailyPacks { get; } = [];

	public List<IapCyclePackConfg> currMonthlyPacks { get; } = [];

	public static bool IsFree(IapCyclePackConfg pack) => pack.Price < MaxFreePrice;

	/// <summary>Returns the current daily or weekly packs, but only the free ones if no payment service is available.</summary>
	public List<IapCyclePackConfg> OnSale(bool daily) =>
		(daily ? currDailyPacks : currMonthlyPacks).FindAll(static p => IsFree(p) || PayManager.Instance.CanPay);

	/// <summary>Returns the latest pack of the given type that the player was offered.</summary>
	public IapPackRecord? GetRecord(int packType) => iapPackRecordMsg?.Records.LastOrDefault(r => r.Type == packType);

	public IapPackConfig? GetConfig(int packType, int id) => iapPackConfigMsg?.Configs.FirstOrDefault(c => c.Type == packType && c.Id == id);

	public int GetBuyCount(int id) => iapCyclePackRecordMsg?.Records.FirstOrDefault(r => r.Id == id)?.BuyCount ?? 0;

	/// <summary>
	/// Returns how many levels a daily or weekly pack has. Buying one level unlocks the next. The free daily pack isn't counted. Otherwise,
	/// it would count as a level of the free weekly pack, which has the same name.
	/// </summary>
	public int GetPackMaxLevel(string packName, int gear) =>
		iapPackConfigMsg?.CycleConfigs.Skip(1).Count(c => c.Name == packName && c.Gear == gear) ?? 0;

	/// <summary>Returns whether there are temporary packs that the player hasn't seen yet.</summary>
	/// <param name="type">The type of the new pack that expires first</param>
	public bool HasNewPack(out IapPackType type)
	{
		var first = PayManager.Instance.CanPay
			? packNews.Select(t => GetRecord((int)t)).Where(static r => r?.EndTime > TimeHelper.utcNow).MinBy(static r => r!.EndTime)
			: null;
		type = (IapPackType)(first?.Type ?? 0);
		return first != null;
	}

	/// <summary>Marks all temporary packs as seen.</summary>
	public void ClearNewPack()
	{
		foreach (var type in packNews)
			if (GetRecord((int)type) is { } seen)
				SavedSettings.Set(SeenKey(seen), EndText(seen));
		packNews.Clear();
	}

	static string SeenKey(IapPackRecord record) => "SeenPack" + record.Type;

	static string EndText(IapPackRecord record) => record.EndTime.ToString(CultureInfo.InvariantCulture);

	/// <summary>Returns whether the player can still collect today's or this week's free pack.</summary>
	public bool NotBuyFreePack(bool daily) => iapCyclePackRecordMsg != null
		&& iapPackConfigMsg?.CycleConfigs.FirstOrDefault(c => c.Type == (daily ? 0 : 1) && IsFree(c)) is { } pack && GetBuyCount(pack.Id) == 0;

	/// <summary>Collects a free pack.</summary>
	public void RequestBuyIapPack(string packId) => Game.Instance.SendExternalMsg(new BuyIapPackMsg { PackId = packId });

	public void ReciveMessage(IMessage message)
	{
		switch (message)
		{
			case IapPackConfigMsg configs:
				iapPackConfigMsg = configs;
				UpdatePacksOnSale();
				break;
			case IapPackRecordMsg records: Load(records); break;
			case IapPackRecordUpdateMsg { Record: { } record } update when iapPackRecordMsg is { } known:
				AddOrReplace(known.Records, record, static (a, b) => a.Type == b.Type && a.Id == b.Id);
				if (update.ActionType == 0)
					packNews.Add((IapPackType)record.Type);
				break;
			case IapCycelPackRecordMsg records:
				iapCyclePackRecordMsg = records;
				UpdatePacksOnSale();
				break;
			case IapCyclePackRecordUpdateMsg { Record: { } record }:
				AddOrReplace((iapCyclePackRecordMsg ??= new()).Records, record, static (a, b) => a.Id == b.Id);
				UpdatePacksOnSale();
				break;
		}
	}

	static void AddOrReplace<T>(IList<T> records, T record, Func<T, T, bool> isSameRecord)
	{
		for (var i = 0; i < records.Count; i++)
			if (isSameRecord(records[i], record))
			{
				records[i] = record;
				return;
			}
		records.Add(record);
	}

	// The server sends the list of temporary packs after every login. Announce its packs to the player only the first time, because later
	// lists contain the same ones.
	void Load(IapPackRecordMsg records)
	{
		if (iapPackRecordMsg == null)
			packNews.AddRange(records.Records.Where(static r => r.EndTime > TimeHelper.utcNow && SavedSettings.GetText(SeenKey(r)) != EndText(r))
				.Select(static r => (IapPackType)r.Type));
		iapPackRecordMsg = records;
	}

	void UpdatePacksOnSale()
	{
		currDailyPacks.Clear();
		currMonthlyPacks.Clear();
		IapCyclePackConfg? current = null;
		foreach (var next in iapPackConfigMsg?.CycleConfigs ?? [])
		{
			var sameChain = current != null && next.Name == current.Name && next.Gear == current.Gear && next.Level != current.Level;
			if (sameChain && GetBuyCount(current!.Id) < current.BuyLimit)
				continue;
			if (!sameChain)
				Add(current);
			current = next;
		}
		Add(current);
	}

	void Add(IapCyclePackConfg? pack)
	{
		if (pack != null)
			(pack.Type == 0 ? currDailyPacks : currMonthlyPacks).Add(pack);
	}
}
