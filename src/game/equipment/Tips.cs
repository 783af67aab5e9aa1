using System.Globalization;
using System.Text;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Remembers which new items the player hasn't looked at yet, so that they get a red dot.</summary>
public sealed class Tips : Singleton<Tips>
{
	readonly NewItems equipment = new("EquipTips.txt"), baseAppearances = new("BATips.txt"), costumeParts = new("costumePartTips.txt"),
		jerseys = new("JerseyTips.txt"), numbers = new("numberTips.txt");
	readonly NewItems skills;
	readonly List<(uint Id, bool Looked)> gambling = [];

	int lastStadiumId;

	static string GamblingFile => Path.Combine(SavedSettings.Folder, "gamblingTips.txt");

	public Tips() => skills = new("SkillTips.txt") { Prefix = () => $"{lastStadiumId}>" };

	public override void Init()
	{
		LoadNewEquipData();
		ReadJerseyTips();
		ReadBATips();
		ReadCostumePartTips();
		ReadnumberTips();
		ReadGamblingTips();
	}

	/// <summary>The ids of all new items in one category, oldest first.</summary>
	sealed class NewItems(string file)
	{
		public readonly List<uint> Ids = [];

		public Func<string>? Prefix { get; init; }

		string Path => System.IO.Path.Combine(SavedSettings.Folder, file);

		public string ReadLine() => ReadFirstLine(Path);

		public void Parse(string line)
		{
			if (line.Length == 0)
				return;
			foreach (var entry in line.Split(';'))
				if (!uint.TryParse(entry, NumberStyles.None, CultureInfo.InvariantCulture, out var id))
					Log.Warn($"{file}: \"{entry}\" is not an id");
				else if (!Ids.Contains(id))
					Ids.Add(id);
		}

		public void Save() => Write(Path, Prefix?.Invoke() + string.Join(';', Ids));

		public void Add(uint id)
		{
			if (Ids.Contains(id))
				return;
			Ids.Add(id);
			Save();
			Notify(OPCODE_GAME.MsgRedTipUpdate);
		}

		public void MarkSeen(uint id, OPCODE_GAME notice)
		{
			Ids.Remove(id);
			Save();
			Notify(notice);
		}

		public void Clear()
		{
			Ids.Clear();
			try
			{
				File.Delete(Path);
			}
			catch (Exception e) when (e is IOException or UnauthorizedAccessException)
			{
				Log.Warn($"Can't delete {Path}: {e.Message}");
			}
		}
	}

	static string ReadFirstLine(string path)
	{
		try
		{
			return File.Exists(path) ? File.ReadLines(path).FirstOrDefault() ?? "" : "";
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			Log.Warn($"Can't read {path}: {e.Message}");
			return "";
		}
	}

	// If the file can't be written, the red dots for new items are lost when the game closes.
	static void Write(string path, string line)
	{
		try
		{
			SafeFile.Write(path, Encoding.UTF8.GetBytes(line));
		}
		catch (Exception e) when (e is IOException or UnauthorizedAccessException)
		{
			Log.Warn($"Can't write {path}: {e.Message}");
		}
	}

	static void Notify(OPCODE_GAME notice) => MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(notice));

	/// <summary>Removes the red dots from all new items when the player switches to another account.</summary>
	public void Clear()
	{
		foreach (var newItems in (ReadOnlySpan<NewItems>)[equipment, skills, costumeParts, jerseys, numbers, baseAppearances])
			newItems.Clear();
		lastStadiumId = 0;
	}

	// Items

	public void LoadNewEquipData() => equipment.Parse(equipment.ReadLine());

	public void AddNewEquipId(uint equipId) => equipment.Add(equipId);

	public void ClickedEquip(uint id) => equipment.MarkSeen(id, OPCODE_GAME.MsgRedTipUpdate);

	public bool HaveNewEquip() => equipment.Ids.Count > 0;

	public bool HaveNewEquip(uint id) => equipment.Ids.Contains(id);

	public bool HaveNewEquip(Part part) => equipment.Ids.Exists(id => EquipManager.Instance.GetEquipment(id)?.part == part);

	// Face and body

	public void ReadBATips() => baseAppearances.Parse(baseAppearances.ReadLine());

	public void AddNewBA(uint id) => baseAppearances.Add(id);

	public void LookedBA(uint id)
	{
		if (HaveNewBA())
			baseAppearances.MarkSeen(id, OPCODE_GAME.MsgRedTipUpdate);
	}

	public bool HaveNewBA(uint id) => baseAppearances.Ids.Contains(id);

	public bool HaveNewBA(Part part) => baseAppearances.Ids.Count > 0 && HasNew(EquipManager.Instance.GetOwnedBaseAppearances(), part);

	/// <summary>Returns whether the player has new appearance items, such as hairstyles and skin colours.</summary>
	public bool HaveNewBA()
	{
		if (baseAppearances.Ids.Count == 0)
			return false;
		var owned = EquipManager.Instance.GetOwnedBaseAppearances();
		return Enumerable.Range((int)Part.SkinColor, BaseAppearancePartHelper.COUNT).Any(part => HasNew(owned, (Part)part));
	}

	bool HasNew(Dictionary<Part, List<BaseAppearance>> owned, Part part) =>
		owned.TryGetValue(part, out var list) && list.Exists(l => baseAppearances.Ids.Contains(l.AppearanceId));

	// Costumes

	public void ReadCostumePartTips() => costumeParts.Parse(costumeParts.ReadLine());

	public void AddNewCostumePartId(uint partId) => costumeParts.Add(partId);

	public void LookedCostumePart(uint id)
	{
		if (HaveNewCostumePart())
			costumeParts.MarkSeen(id, OPCODE_GAME.MsgRedTipUpdate);
	}

	public bool HaveNewCostumePart() => costumeParts.Ids.Count > 0;

	public bool IsNewCostumePart(uint id) => costumeParts.Ids.Contains(id);

	public bool HaveNewCostume(uint costumeId) => EquipManager.Instance.GetCostume(costumeId)?.Parts.Any(p => IsNewCostumePart(p.PartId)) == true;

	/// <summary>Returns whether the player owns a complete costume with a new part that they haven't looked at yet.</summary>
	public bool HaveNewCompCostume()
	{
		List<uint> unexpiredIds = [];
		EquipManager.Instance.GetUnExpiredCostumeIds(unexpiredIds);
		return unexpiredIds.Exists(id => EquipManager.Instance.CostumeAllPartsCombined(id) && HaveNewCostume(id));
	}

	// Skills

	public void ReadSkillTips()
	{
		if (skills.ReadLine().Split('>') is not [var stadium, var ids])
			return;
		if (int.TryParse(stadium, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var stadiumId))
		{
			lastStadiumId = stadiumId;
			skills.Parse(ids);
		}
		else
			Log.Warn($"SkillTips.txt: \"{stadium}\" is not a stadium");
	}

	/// <summary>Adds red dots to the skills that the player has unlocked with a new stadium.</summary>
	public void CheckStadiumChange()
	{
		var stadium = DataCenter.Instance.UnlockedMaxStaNum;
		if (stadium == lastStadiumId)
			return;
		var isFirstCheck = lastStadiumId == 0;
		lastStadiumId = stadium;
		foreach (var skill in isFirstCheck ? [] : SkillManager.Instance.GetSkillWithStadium(stadium))
			if (!skills.Ids.Contains(skill.SkillId))
				skills.Ids.Add(skill.SkillId);
		skills.Save();
	}

	public void LookedSkill(uint id)
	{
		if (HaveNewSkill())
			skills.MarkSeen(id, OPCODE_GAME.MsgSkillTipChanged);
	}

	/// <summary>Removes the red dots from skills that the player has looked at.</summary>
	public void LookedSkills(HashSet<uint> seen)
	{
		if (skills.Ids.RemoveAll(seen.Contains) > 0)
			skills.Save();
	}

	public bool HaveNewSkill() => skills.Ids.Count > 0;

	public bool IsNewSkill(uint id) => skills.Ids.Contains(id);

	/// <summary>Returns 1 if the player has new skills for shooting, 2 for keeping, 3 for both, and 0 for none.</summary>
	public int HaveNewSkillT()
	{
		if (!HaveNewSkill())
			return 0;
		var skillTypes = skills.Ids
			.Select(id => SkillManager.Instance.GetServerSkill(id)?.SkillData?.TurnType).Where(k => k != null).ToList();
		if (skillTypes.Contains(SkillType.CommonSkill))
			return 3;
		var keeperSkillCount = skillTypes.Count(k => k == SkillType.KeepSkill);
		return keeperSkillCount == skillTypes.Count ? 2 : keeperSkillCount == 0 ? 1 : 3;
	}

	// Jerseys

	public void ReadJerseyTips() => jerseys.Parse(jerseys.ReadLine());

	public void AddNewJersey(uint id) => jerseys.Add(id);

	public void LookedJersey(uint id)
	{
		if (HaveNewJersey())
			jerseys.MarkSeen(id, OPCODE_GAME.MsgRedTipUpdate);
	}

	public bool HaveNewJersey() => jerseys.Ids.Exists(id => EquipManager.Instance.GetJerseyBaseData(id) != null);

	public bool HaveNewJersey(Part part) => jerseys.Ids.Exists(id => EquipManager.Instance.GetJerseyBaseData(id)?.Part == part);

	public bool IsNewJersey(uint id) => jerseys.Ids.Contains(id);

	// Numbers

	public void ReadnumberTips() => numbers.Parse(numbers.ReadLine());

	public void AddNewNumber(uint numberId) => numbers.Add(numberId);

	public void LookedNumber(uint numberId)
	{
		if (numbers.Ids.Remove(numberId))
			numbers.Save();
	}

	public bool NumberHasNew() => numbers.Ids.Count > 0;

	public bool NumberHasNew(uint numberId) => numbers.Ids.Contains(numberId);

	/// <summary>Returns whether the player has new jersey numbers of the given rarity. Special numbers count as rarity 6.</summary>
	public bool NumberRarityHasNew(int rarity) =>
		numbers.Ids.Exists(id => EquipManager.Instance.GetNumberBaseData(id) is { } number && (number.Special ? 6 : number.Rank) == rarity);

	// Betting

	public void ReadGamblingTips()
	{
		foreach (var entry in ReadFirstLine(GamblingFile).Split(';'))
			if (entry.Split(':') is [var id, var looked, ..])
				if (uint.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out var rule) && bool.TryParse(looked, out var seen))
					gambling.Add((rule, seen));
				else
					Log.Warn($"gamblingTips.txt: \"{entry}\" is not an event");
	}

	public void SaveGamblingTips() => Write(GamblingFile, string.Join(';', gambling.Select(g => $"{g.Id}:{g.Looked}")));

	/// <summary>Adds a red dot for a new match on which the player can bet.</summary>
	public void AddGamblingId(uint gamblingId)
	{
		if (gambling.Exists(g => g.Id == gamblingId))
			return;
		gambling.Clear();
		gambling.Add((gamblingId, false));
		SaveGamblingTips();
		Notify(OPCODE_GAME.MsgRedTipUpdate);
	}

	public void LookedGambling(uint gamblingId)
	{
		var index = gambling.FindIndex(g => g.Id == gamblingId);
		if (index < 0 || !hasNewGambling())
			return;
		gambling[index] = (gamblingId, true);
		SaveGamblingTips();
		Notify(OPCODE_GAME.MsgRedTipUpdate);
	}

	/// <summary>Returns whether there's a new match on which the player can bet.</summary>
	public bool hasNewGambling() => gambling.Exists(static g =>
		!g.Looked && DataCenter.Instance.Login.crtGamblingMsg?.EventList.Any(e => e.RuleId == g.Id && IsOpen(e)) == true);

	static bool IsOpen(GamblingEventMsg match) => match.StartTime <= TimeHelper.utcNow && TimeHelper.utcNow < match.EndTime;
}
