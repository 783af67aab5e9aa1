using System.Collections;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Manages jerseys and shorts, which the player unlocks by winning fans or collecting cards.
partial class EquipManager
{
	/// <summary>The difference between the id of a jersey and the id of the matching shorts.</summary>
	const uint ShortsIdOffset = 1000;

	/// <summary>The jersey that the tutorial points at.</summary>
	public static uint jerseyGuideId { get; private set; } = 60201;
	public static uint ShortGuideId { get; private set; } = 61201;

	/// <summary>The jersey and the shorts that the tutorial explains in the wardrobe.</summary>
	public VC_Jersey? jerseyEquipGuideItem { get => field.Live(); private set; }
	public VC_Jersey? shortEquipGuideItem { get => field.Live(); private set; }

	public void SetGuideCell(VC_Jersey cell)
	{
		if (cell.JerseyId == jerseyGuideId)
			jerseyEquipGuideItem = cell;
		else if (cell.JerseyId == ShortGuideId)
			shortEquipGuideItem = cell;
	}

	JerseyBaseData[]? newUnlockedJersey;

	public readonly Dictionary<uint, JerseyBaseData> JerseyBaseDataDic = new(32);

	/// <summary>The jerseys and shorts that the player has unlocked or collects cards for. Null until the server sends them.</summary>
	public List<JerseyRecord>? JerseyRecords { get; private set; }

	IReadOnlyList<JerseyRecord> OwnJerseys => JerseyRecords ?? (IReadOnlyList<JerseyRecord>)[];

	void FillJerseyConfig(JerseyBaseDataConfig config)
	{
		jerseyConfigInited = true;
		if (needSaveConfig)
			tempConfigs!.Jerseys = config;
		JerseyBaseDataDic.Clear();
		foreach (var jersey in config.JerseyBaseData)
			if (jersey.Id == 0)
				Log.Error("[EquipMgrJersey] error retrieving jersey base data: id 0 found");
			else if (!JerseyBaseDataDic.TryAdd(jersey.Id, jersey))
				Log.Error($"Duplicate jersey in the catalogue: {jersey.Id}");
		if (config.JerseyGuideId != 0)
			jerseyGuideId = config.JerseyGuideId;
		if (config.ShortsGuideId != 0)
			ShortGuideId = config.ShortsGuideId;
	}

	IEnumerator HandleJerseyRecordsMsg(JerseyRecordsMsg message)
	{
		yield return Wait.Until(() => ConfigInited);
		jerseyInited = true;
		JerseyRecords = [.. message.Jerseys];
	}

	void HandleGainJerseyMsg(GainJerseyMsg message)
	{
		JerseyRecords ??= [];
		// If the server has removed a special number from a jersey, the number has expired.
		numberExpired |= message.Jerseys.Any(j => j.NumberId == 0 && GetNumberBaseData(GetOwnRecord(j.JerseyId)?.NumberId ?? 0) is { Special: true });
		foreach (var gained in message.Jerseys)
		{
			JerseyRecords.RemoveAll(j => j.JerseyId == gained.JerseyId);
			JerseyRecords.Add(gained);
			if (gained.IsNew)
				Tips.Instance.AddNewJersey(gained.JerseyId);
		}
		if (numberExpired)
			RebuildMyPlayer();
	}

	IEnumerator DelayAddUnlockedJerseys(UnlockedJerseyAndShorts message)
	{
		yield return Wait.Until(() => JerseyRecords != null);

		var duplicates = message.JerseyRecords.Where(r => OwnJerseys.Any(j => j.JerseyId == r.JerseyId)).ToList();
		foreach (var duplicate in duplicates)
			Log.Error($"EquipManager: Error, duplicate jersey/shorts: {duplicate.JerseyId}");
		if (duplicates.Count > 0)
			yield break;

		JerseyRecords!.AddRange(message.JerseyRecords);
		JerseyBaseData? best = null;
		foreach (var jersey in message.JerseyRecords.Select(JerseyHelper.GetBaseData))
			if (jersey is { Part: Part.Jersey } && jersey.UnlockFans >= (best?.UnlockFans ?? 0))
				best = jersey;
		if (best == null || GetJerseyBaseData(best.Id + ShortsIdOffset) is not { } shorts)
			yield break;
		newUnlockedJersey = [best, shorts];
		Tips.Instance.AddNewJersey(best.Id);
		Tips.Instance.AddNewJersey(shorts.Id);
	}

	/// <summary>
	/// The jersey and shorts that the player has just unlocked. Reading this property clears it, so that they're only announced once.
	/// </summary>
	public JerseyBaseData[]? NewUnlockedJerseyForShow
	{
		get
		{
			var pair = newUnlockedJersey;
			newUnlockedJersey = null;
			return pair != null && Array.TrueForAll(pair, static jersey => Tips.Instance.IsNewJersey(jersey.Id)) ? pair : null;
		}
	}

	public JerseyBaseData? GetJerseyBaseData(uint id) => JerseyBaseDataDic.GetValueOrDefault(id);

	public JerseyRecord? GetJerseyRecord(uint id) => Inited ? GetOwnRecord(id) : null;

	/// <summary>Returns the player's jersey or shorts with the given id, or null if the player hasn't unlocked them.</summary>
	JerseyRecord? GetOwnRecord(uint id) => OwnJerseys.FirstOrDefault(j => j.JerseyId == id && JerseyHelper.Combined(j));

	static Part? PartOf(JerseyRecord record) => JerseyHelper.GetBaseData(record)?.Part;

	JerseyRecord? WornJersey(Part part) => OwnJerseys.FirstOrDefault(j => j.Equiped && PartOf(j) == part);

	public bool IsUsingJersey(uint id) => GetOwnRecord(id) is { Equiped: true };

	public uint GetUsingJerseyId(Part part) => Inited ? WornJersey(part)?.JerseyId ?? 0 : 0;

	public int GetUnlockFansForJerseyShorts(uint jerseyId) => GetJerseyBaseData(jerseyId)?.UnlockFans ?? int.MaxValue;

	public List<JerseyRecord> GetJerseys(Part part) => [.. OwnJerseys.Where(j => JerseyHelper.Combined(j) && PartOf(j) == part)];

	/// <summary>Returns the ids of all jerseys or all shorts, including those that the player doesn't own.</summary>
	public List<uint> GetJerseyIdsWithPart(Part part)
	{
		var defaultJersey = OwnJerseys.FirstOrDefault(j => j.IsDefault && PartOf(j) == part)?.JerseyId ?? 0;
		return [.. JerseyBaseDataDic.Values.Where(j => j.Part == part)
			.OrderBy(j => j.Id != defaultJersey).ThenBy(j => j.UnlockFans).Select(j => j.Id)];
	}

	/// <summary>Puts on a jersey or shorts before the server responds, and undoes the change if the server rejects it.</summary>
	public void ReplaceJersey(JerseyRecord record)
	{
		var worn = PartOf(record) is { } part ? WornJersey(part) : null;
		if (worn != null)
			worn.Equiped = false;
		record.Equiped = true;
		Game.Instance.SendExternalMsg(new ReplaceJersey { TargetId = record.JerseyId });
		NotifyIds(OPCODE_GAME.MsgJerseyChanged, worn?.JerseyId ?? 0, record.JerseyId);
		RebuildMyPlayer();
		FinalAttributes();
	}

	void HandleReplaceJersey(ReplaceJersey answer)
	{
		if (GetOwnRecord(answer.SourceId) is { } source)
			source.Equiped = false;
		if (GetOwnRecord(answer.TargetId) is { } target)
			target.Equiped = true;
		RebuildMyPlayer();
		RedrawPortrait();
		FinalAttributes();
	}

	/// <summary>Selects a random jersey and shorts for an opponent who has none.</summary>
	public void RandomJersey(List<JerseyRecord> jerseys)
	{
		var all = JerseyBaseDataDic.Values.ToLookup(j => j.Part, j => j.Id);
		jerseys.Clear();
		foreach (var part in (ReadOnlySpan<Part>)[Part.Jersey, Part.Shorts])
			if (all[part].ToArray() is { Length: > 0 } ids)
				jerseys.Add(new() { JerseyId = ids[Chance.Visual.Next(ids.Length)] });
	}

	public uint GetJerseyAppearanceId(uint id)
	{
		if (GetJerseyBaseData(id) is { } jersey)
			return jersey.AppearanceId;
		Log.Warn(id + " is not contains");
		return 0;
	}

	/// <summary>Returns the total attributes that the player would have if they wore this jersey or these shorts.</summary>
	public EquipUpAttr GetAfterReplacedJersyPartAttr(uint partId)
	{
		var preview = new EquipUpAttr();
		AddItems(preview, GetIsEquipingEquips());
		CalcCostumeAttributes(preview);
		CalcNumberAttributes(preview, partId);
		return preview;
	}
}
