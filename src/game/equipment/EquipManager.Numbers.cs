/*
 * Keeps the catalogue of jersey numbers and the player's records of them, and handles combining,
 * printing, removing and expiry. Requests are checked locally and sent to the server, and the
 * matching Handle method then stores the returned records. Which number is printed where is held
 * in the jersey records, not in the number records, so UsingNumber and the attribute calculation
 * read the player's jerseys. A looping timer looks for printed special numbers that have expired
 * and asks the server to refresh them.
 */
using Base;
using Zt4Proto;

namespace ZT4.Client;

// Manages jersey numbers, which the player can print on jerseys and shorts to improve their attributes.
partial class EquipManager
{
	/// <summary>Special jersey numbers that are listed even if the player doesn't own them.</summary>
	static readonly uint[] shownSpecialNumbers = [65502, 65503, 65511, 65513];

	/// <summary>
	/// The catalogue entries marked Special, in catalogue order. GetSpecialNumber lists them in
	/// this order.
	/// </summary>
	readonly List<JerseyNumberBaseData> specialNumbers = [];
	/// <summary>
	/// Holds distinct ranks. The records message resets it to 1 to 6, and the catalogue appends
	/// ranks that aren't in it yet.
	/// </summary>
	readonly List<int> ranks = new(8);
	Timer? refreshExpiredNumberTimer;
	/// <summary>
	/// True from sending a refresh request until its answer arrives, so that the timer doesn't send
	/// another one every second.
	/// </summary>
	bool refreshingExpiredNumber;

	/// <summary>Whether to tell the player that one of their special jersey numbers has expired.</summary>
	public bool numberExpired { get; private set; }

	public void ClearNumberExpired() => numberExpired = false;

	public readonly Dictionary<uint, JerseyNumberBaseData> JerseyNumberBaseDataDic = new(128);

	/// <summary>
	/// Holds at most one record per number id when the server sends no duplicates, because later
	/// updates replace by id. It also contains placeholders for special numbers that the player
	/// doesn't own.
	/// </summary>
	public List<JerseyNumberRecord> NumberRecords { get; } = [];

	/// <summary>
	/// A string that identifies the current state of the player's jersey numbers. Lists compare it with the previous string to know whether
	/// they must update.
	/// </summary>
	public string NumbersState =>
		string.Join(' ',
			NumberRecords.Select(n => $"{n.NumberId}/{n.Count}/{n.ExpireTime}/{(long)n.ExpireTime < TimeHelper.utcNow}/{UsingNumber(n.NumberId)}"));

	void FillJerseyNumberConfig(JerseyNumberConfig config)
	{
		numberConfigInited = true;
		if (needSaveConfig)
			tempConfigs!.Numbers = config;
		JerseyNumberBaseDataDic.Clear();
		specialNumbers.Clear();
		foreach (var number in config.JerseyNumbers)
		{
			// The first entry with an id wins. Skipping the rest of the loop keeps a duplicate out
			// of specialNumbers too.
			if (!JerseyNumberBaseDataDic.TryAdd(number.NumberId, number))
			{
				Log.Error($"Duplicate jersey number in the catalogue: {number.NumberId}");
				continue;
			}
			if (number.Special)
				specialNumbers.Add(number);
			if (number.Number == 0)
				Log.Error($"{number.NumberId} {number}");
			else if (!ranks.Contains(number.Rank))
				ranks.Add(number.Rank);
		}
		ZT4.ObjectPool.Instance.RegisterType(PoolType.JerseyPrefab,
			ResourceManager.Instance.Load<Engine.Node>("UIPrefab/ViewComponet/Equipment/VC_Jersey"), 0);
	}

	void HandleJerseyNumberRecordsMsg(JerseyNumberRecordsMsg message)
	{
		numberInited = true;
		ranks.Clear();
		ranks.AddRange([1, 2, 3, 4, 5, 6]);
		NumberRecords.Clear();
		NumberRecords.AddRange(message.JerseyNumbers);
		// Must follow the refill above, which would otherwise erase the placeholders or let them
		// duplicate owned records.
		InitNotOwnedSpecialNumber();
		// Created only once, so a repeated records message doesn't start a second timer.
		refreshExpiredNumberTimer ??= Timer.Register(1, RefreshExpiredNumber, isLooped: true);
	}

	public void InitNotOwnedSpecialNumber()
	{
		// Relies on the catalogue having filled specialNumbers. Calling it again adds nothing
		// twice, because the lookup also finds placeholders.
		foreach (var number in specialNumbers)
			if (shownSpecialNumbers.Contains(number.NumberId) && GetJerseyNumberRecord(number.NumberId) == null)
				NumberRecords.Add(new() { NumberId = number.NumberId, ExpireTime = JerseyNumberRecordHelper.NotOwned });
	}

	void HandleGainJerseyNumberMsg(GainJerseyNumberMsg message)
	{
		foreach (var gained in message.Numbers)
		{
			// The gained record replaces the old one, so its Count is the new total and not an
			// amount to add. This also removes a placeholder for the same number.
			NumberRecords.RemoveAll(n => n.NumberId == gained.NumberId);
			NumberRecords.Add(gained);
			// If the player already wears this special jersey number, don't mark it as new, because only its expiry time has changed.
			if (GetNumberBaseData(gained.NumberId) is not { Special: true } || !UsingNumber(gained.NumberId))
				Tips.Instance.AddNewNumber(gained.NumberId);
		}
	}

	void UpdateOwnedNumber(JerseyNumberRecord? record)
	{
		if (record == null)
			return;
		// Replaces the record in place, so the number keeps its position in the list.
		var index = NumberRecords.FindIndex(n => n.NumberId == record.NumberId);
		if (index >= 0)
			NumberRecords[index] = record;
		else
			NumberRecords.Add(record);
	}

	public JerseyNumberBaseData? GetNumberBaseData(uint id) => JerseyNumberBaseDataDic.GetValueOrDefault(id);

	/// <summary>
	/// Returns the manager's own list, placeholders included, so a caller that changes it changes
	/// the player's records.
	/// </summary>
	public List<JerseyNumberRecord> GetAvailableNumbers() => NumberRecords;

	public JerseyNumberRecord? GetJerseyNumberRecord(uint numberId) => NumberRecords.Find(n => n.NumberId == numberId);

	public List<int> GetNumberRanks() => ranks;

	public JerseyNumberBaseData? GetNumberBaseDataFirst(int rarity) => JerseyNumberBaseDataDic.Values.FirstOrDefault(n => n.Rank == rarity);

	public List<JerseyNumberRecord> GetNumberWithRarity(int rarity) =>
		NumberRecords.FindAll(n => n.Count > 0 && GetNumberBaseData(n.NumberId) is { Special: false } number && number.Rank == rarity);

	/// <summary>
	/// Returns the special jersey numbers that the wardrobe lists: the player's own, except those that are already printed on a jersey, and
	/// a few that the player doesn't own.
	/// </summary>
	public List<JerseyNumberRecord> GetSpecialNumber() =>
		[.. specialNumbers.Where(n => !UsingNumber(n.NumberId)).Select(n => GetJerseyNumberRecord(n.NumberId)).OfType<JerseyNumberRecord>()];

	public int GetNumberCount() => NumberRecords.Sum(n => n.Count);

	public int getNumberRecordsCount() => GetNumberCount();

	/// <summary>
	/// Checks all of the player's jerseys and shorts, whether they're worn or not.
	/// </summary>
	public bool UsingNumber(uint numberId) => OwnJerseys.Any(j => j.NumberId == numberId);

	/// <summary>
	/// Falls through to 0 if nothing is worn on this part, if the data isn't loaded yet or if the
	/// worn jersey has no number.
	/// </summary>
	public uint GetUsingNumberId(Part part) => GetOwnRecord(GetUsingJerseyId(part))?.NumberId ?? 0;

	/// <summary>
	/// The player needs at least CardsCost cards: with a cost of 5, a count of 4 fails and 5
	/// passes.
	/// </summary>
	public bool CanCombineNumber(uint numberId) =>
		GetJerseyNumberRecord(numberId) is { } record && GetNumberBaseData(numberId) is { } number && record.Count >= number.CardsCost;

	public void CombineNumber(uint numberId)
	{
		if (CanCombineNumber(numberId))
			Game.Instance.SendExternalMsg(new CombineJerseyNumber { NumberId = numberId });
	}

	void HandleCombineJerseyMsg(CombineJerseyNumber answer)
	{
		// The source record is stored even if combining failed, so the local count follows the
		// server in both cases.
		UpdateOwnedNumber(answer.SourceRecord);
		if (answer is { Succeeded: true, TargetRecord: { } target })
		{
			UpdateOwnedNumber(target);
			Tips.Instance.AddNewNumber(target.NumberId);
		}
	}

	public bool CanPrintNumber(uint jerseyId) => GetOwnRecord(jerseyId) is { NumberId: 0 };

	public void PrintNumber(uint jerseyId, uint numberId)
	{
		if (CanPrintNumber(jerseyId))
			Game.Instance.SendExternalMsg(new PrintJerseyNumber { JerseyId = jerseyId, NumberId = numberId });
	}

	void HandlePrintNumberMsg(PrintJerseyNumber answer)
	{
		if (answer.Succeeded)
			OnNumberChanged(answer.JerseyId, answer.NumberId, answer.Record, "print");
	}

	/// <summary>
	/// If the player's data is missing, the diamond count is null, the comparison is false and the
	/// number can't be removed.
	/// </summary>
	public bool CanTakeDownNumber(uint jerseyId) =>
		GetOwnRecord(jerseyId) is { NumberId: not 0 } jersey && GetNumberBaseData(jersey.NumberId) is { } number
			&& DataCenter.Instance.MyPlayerMsg?.BasicData?.Diamond >= number.RemoveCost;

	public void TakeDownNumber(uint jerseyId)
	{
		if (!CanTakeDownNumber(jerseyId))
			return;
		GetOwnRecord(jerseyId)!.NumberId = 0;
		Game.Instance.SendExternalMsg(new TakeDownJerseyNumber { JerseyId = jerseyId });
	}

	void HandleTakeDownNumberMsg(TakeDownJerseyNumber answer)
	{
		if (answer.Succeeded)
			OnNumberChanged(answer.JerseyId, 0, answer.Record, "take down");
	}

	void OnNumberChanged(uint jerseyId, uint newNumberId, JerseyNumberRecord? record, string action)
	{
		// Stored before the jersey is looked up, so the card count is updated even if the jersey
		// can't be found.
		UpdateOwnedNumber(record);
		if (GetOwnRecord(jerseyId) is not { } jersey)
		{
			Log.Error($"[EquipMgrNumber] failed to {action} number");
			return;
		}
		jersey.NumberId = newNumberId;
		NotifyIds(OPCODE_GAME.MsgJerseyChanged, jerseyId);
		RebuildMyPlayer();
	}

	/// <summary>Asks the server to remove expired special numbers from the player's jerseys. Called once a second.</summary>
	public void RefreshExpiredNumber()
	{
		// The flag is tested for each record, so the first expired number sends one request and
		// the others send none.
		foreach (var record in NumberRecords)
			if (!refreshingExpiredNumber && JerseyRecords != null && HasExpired(record))
				RequestRefreshExpiredNumber();
	}

	/// <summary>
	/// Strictly later than the expiry time: a record with ExpireTime 1000 has expired at 1001, not
	/// at 1000. Numbers that aren't printed on a jersey are ignored.
	/// </summary>
	bool HasExpired(JerseyNumberRecord record) => !JerseyNumberRecordHelper.IsForever(record) && JerseyNumberRecordHelper.IsOwned(record)
		&& (long)record.ExpireTime < TimeHelper.utcNow && GetNumberBaseData(record.NumberId) is { Special: true } && UsingNumber(record.NumberId);

	public void RequestRefreshExpiredNumber()
	{
		Game.Instance.SendExternalMsg(new RefreshExpiredNumberMsg());
		refreshingExpiredNumber = true;
	}

	void HandleRefreshExpiredNumber(RefreshExpiredNumberMsg answer)
	{
		// Cleared even on an error, so that the timer can ask again on its next tick if a number
		// still counts as expired.
		refreshingExpiredNumber = false;
		if (answer.ErrCode != 0)
			return;
		numberExpired = true;
		RebuildMyPlayer();
	}

	// Attributes

	public void CalcNumberAttributes(EquipUpAttr equipUpAttr, uint previewId = 0)
	{
		List<JerseyNumberBaseData> printed = [];
		foreach (var part in (ReadOnlySpan<Part>)[Part.Jersey, Part.Shorts])
		{
			// The preview replaces only the worn item of its own part: previewing shorts keeps the
			// worn jersey's number. It has no effect if nothing is worn on that part, and the
			// default of 0 matches no catalogue entry. A previewed item that the player doesn't
			// own contributes no number.
			var jersey = GetUsingJerseyId(part);
			if (jersey != 0 && GetJerseyBaseData(previewId)?.Part == part)
				jersey = previewId;
			if (GetNumberBaseData(GetOwnRecord(jersey)?.NumberId ?? 0) is { } number)
				printed.Add(number);
		}
		equipUpAttr.Values.AddNumbers(printed);
	}
}
