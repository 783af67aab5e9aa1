using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Stores the skill data from the server: prices and conditions of all skills, and the local player's skills and slots.
partial class SkillManager
{
	const int GrooveCount = 3;

	/// <summary>The position that stands for "no slot".</summary>
	public const uint grooveNoSkill = 255;

	const string CellFolder = "UIPrefab/ViewComponet/";

	readonly List<Zt4Proto.Skill> skillConfigs = [];
	readonly GrooveUnlockData?[] grooveUnlockDatas = new GrooveUnlockData?[GrooveCount];
	readonly List<SkillInfo> mySkillInfos = [];
	readonly SkillGroove?[] grooves = new SkillGroove?[GrooveCount];

	/// <summary>Whether the server has sent the list of skills.</summary>
	public bool inited { get; private set; }

	// All skills

	public Zt4Proto.Skill? GetServerSkill(uint skillId) => skillConfigs.Find(s => s.SkillId == skillId);

	/// <summary>Returns all skills that the player's stadiums have unlocked.</summary>
	public List<Zt4Proto.Skill> GetSkillConfigs() => GetSkillWithStadiums(DataCenter.Instance.UnlockedMaxStaNum);

	public List<Zt4Proto.Skill> GetShootSkills() =>
		skillConfigs.FindAll(static s => s.SkillData.TurnType is SkillType.CommonSkill or SkillType.ShootSkill);

	public List<Zt4Proto.Skill> GetKeepSkills() =>
		skillConfigs.FindAll(static s => s.SkillData.TurnType is SkillType.CommonSkill or SkillType.KeepSkill);

	/// <summary>Returns the skills that are unlocked by a stadium.</summary>
	public List<Zt4Proto.Skill> GetSkillWithStadium(int stadiumLv) => skillConfigs.FindAll(s => s.SkillData.StadiumLv == stadiumLv);

	/// <summary>Returns the skills that are unlocked by a stadium and all earlier ones.</summary>
	public List<Zt4Proto.Skill> GetSkillWithStadiums(int stadiumLv) => skillConfigs.FindAll(s => s.SkillData.StadiumLv <= stadiumLv);

	public GrooveUnlockData? GetUnlockGrooveData(uint groovePos) => Array.Find(grooveUnlockDatas, g => g?.GroovePos == groovePos);

	/// <summary>Whether the player can afford a bundle of this skill.</summary>
	public bool CanBuyItem(uint skillId) => GetServerSkill(skillId)?.SkillData is { } data && DataCenter.Instance.MyPlayerMsg?.BasicData is { } me
		&& (data.PriceDiamond != 0 ? me.Diamond >= data.PriceDiamond : me.CoinCount >= data.PriceCoin);

	// The local player's skills

	/// <summary>Returns how many copies of a skill the player owns, and the skill's level. Null if they have never owned it.</summary>
	public SkillInfo? GetSkillInfo(uint skillId)
	{
		foreach (var info in mySkillInfos)
			if (info.SkillId == skillId)
				return info;
		return null;
	}

	/// <summary>Returns the player's skill slots by position. They are null until the server has sent them.</summary>
	public SkillGroove?[] GetGrooves() => grooves;

	public int GetSkillCount() => mySkillInfos.Sum(static s => s.OwnedCount);

	/// <summary>Counts the slots that contain a skill for the shooter.</summary>
	public int GetEquipedShootSkillCount() => grooves.Count(static g => g is { GrooveState: GrooveState.Opened, ShootSkillId: not 0 });

	public int GetEquipedKeepSkillCount() => grooves.Count(static g => g is { GrooveState: GrooveState.Opened, KeepSkillId: not 0 });

	/// <summary>
	/// Returns the position of the slot that contains the given skill, or 255 if the player hasn't equipped the skill for this role.
	/// </summary>
	public uint OnGroove(uint skillId, GrooveType type) =>
		Array.Find(grooves, g => g != null && (type == GrooveType.KeepGroove ? g.KeepSkillId : g.ShootSkillId) == skillId)?.GroovePos
			?? grooveNoSkill;

	/// <summary>Returns the position of the first open slot without a skill for this role, or 255 if there is none.</summary>
	public uint GetNoSkillPos(GrooveType type)
	{
		for (uint pos = 0; pos < GrooveCount && grooves[pos] is { GrooveState: GrooveState.Opened } groove; pos++)
			if ((type == GrooveType.ShootGroove ? groove.ShootSkillId : groove.KeepSkillId) == 0)
				return pos;
		return grooveNoSkill;
	}

	/// <summary>Returns a skill that the player owns but hasn't equipped, although a slot is free. Null if there is none.</summary>
	public Zt4Proto.Skill? FindUnusedSkill()
	{
		foreach (var type in (ReadOnlySpan<GrooveType>)[GrooveType.ShootGroove, GrooveType.KeepGroove])
		{
			if (GetNoSkillPos(type) == grooveNoSkill)
				continue;
			var skills = type == GrooveType.ShootGroove ? GetShootSkills() : GetKeepSkills();
			if (skills.Find(s => GetSkillInfo(s.SkillId) is { OwnedCount: > 0 } && OnGroove(s.SkillId, type) == grooveNoSkill) is { } unused)
				return unused;
		}
		return null;
	}

	public static bool LegalGroove(uint pos) => pos < GrooveCount;

	// The following methods only send requests. The player's skills and slots change when the server responds.

	/// <summary>Equips a skill in the first free slot. If the player has only one slot, its skill is replaced.</summary>
	/// <returns>False if all slots are full, so that the player has to choose one</returns>
	public bool AddSkill2Groove(uint skillId, GrooveType type)
	{
		var pos = grooves.Count(static g => g is { GrooveState: GrooveState.Opened }) == 1 ? 0 : GetNoSkillPos(type);
		if (pos == grooveNoSkill)
			return false;
		PutSkill(skillId, pos, type);
		return true;
	}

	/// <summary>Puts a skill into a slot and replaces the one that was there.</summary>
	public void PutSkill(uint skillId, uint pos, GrooveType type) =>
		Game.Instance.SendExternalMsg(new ChangeSkillGrooveMsg
		{
			GroovePos = pos,
			SkillId = skillId,
			ChangeType = ChangeGrooveType.AddSkill,
			GrooveType = type,
		});

	public void RemoveSkillFromGroove(uint pos, GrooveType type) =>
		Game.Instance.SendExternalMsg(new ChangeSkillGrooveMsg { GroovePos = pos, ChangeType = ChangeGrooveType.RemoveSkill, GrooveType = type });

	public void UpgradeSkill(uint skillId) => Game.Instance.SendExternalMsg(new UpgradeSkillMsg { SkillId = skillId });

	// Answers

	void HandleServerMessage(IMessage message)
	{
		switch (message)
		{
			case SkillConfigMsg config: LoadSkillConfig(config); break;
			case MySkillRecordMsg mine: LoadMySkillRecord(mine); break;
			case UpgradeSkillMsg upgrade: HandleUpgradeSkill(upgrade); break;
			case ChangeSkillGrooveMsg change: HandleChangeSkillGroove(change); break;
			case AcquireSkillsMsg { SkillInfos.Count: > 0 } acquired:
				foreach (var info in acquired.SkillInfos)
					StoreSkill(info);
				Notify(OPCODE_GAME.MsgReviseSkillInfo, acquired);
				break;
			case ReviseSkillInfoMsg revised:
				// The player has used a skill without owning any copies of it, so the server has sold them a bundle. Don't include its price in the
				// coins that the player has gained or lost in the match.
				if (GetSkillInfo(revised.SkillInfo.SkillId) is not { OwnedCount: > 0 }
					&& GetServerSkill(revised.SkillInfo.SkillId)?.SkillData is { PriceDiamond: 0 } price)
					Game.Instance.Session.CoinsBefore -= (uint)price.PriceCoin;
				pendingPurchases.RemoveAll(p => p.SkillId == revised.SkillInfo.SkillId);
				StoreSkill(revised.SkillInfo);
				Notify(OPCODE_GAME.MsgReviseSkillInfo, revised);
				break;
			case UnlockGrooveMsg { Succeeded: true } unlocked when LegalGroove(unlocked.GroovePos) && grooves[unlocked.GroovePos] is { } groove:
				groove.GrooveState = GrooveState.Opened;
				Notify(OPCODE_GAME.MsgUnlockGroove, unlocked);
				break;
		}
	}

	static void Notify(OPCODE_GAME code, IMessage payload) =>
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(code).Put("params", payload));

	/// <summary>Receives the list of all skills from the server, and sorts it by the stadium that unlocks them.</summary>
	void LoadSkillConfig(SkillConfigMsg msg)
	{
		skillConfigs.Clear();
		skillConfigs.AddRange(msg.Skills.Where(static s => s.SkillData != null)
			.OrderBy(static s => s.SkillData.StadiumLv).ThenByDescending(static s => s.SkillId));
		for (var i = 0; i < GrooveCount && i < msg.GrooveUnlockData.Count; i++)
			grooveUnlockDatas[i] = msg.GrooveUnlockData[i];
		Register(PoolType.SkillItem, "VC_SkillItem", GetShootSkills().Count / 2);
		inited = true;
	}

	void LoadMySkillRecord(MySkillRecordMsg msg)
	{
		mySkillInfos.Clear();
		mySkillInfos.AddRange(msg.Skills);
		foreach (var groove in msg.Grooves)
			if (LegalGroove(groove.GroovePos))
				grooves[groove.GroovePos] = groove;
		MessageDispatcher.Instance.DispatchMessage(new ClientInnerMsg(OPCODE_GAME.MsgSkillInited));
		Register(PoolType.SkillGroove, "SkillItem_Groove", 2);
		Register(PoolType.NoSkillGroove, "NoSkill_Groove", 0);
		Register(PoolType.NotUnlockGroove, "NotUnlock_Groove", 0);
	}

	static void Register(PoolType type, string cell, int count) =>
		ZT4.ObjectPool.Instance.RegisterType(type, ResourceManager.Instance.Load<Node>(CellFolder + cell), count);

	void HandleUpgradeSkill(UpgradeSkillMsg msg)
	{
		var info = GetSkillInfo(msg.SkillId);
		// If the server has refused the upgrade, only store the skill's current level from its response.
		if (!msg.Succeeded && msg.SkillLevel <= (info?.SkillLevel ?? 1))
		{
			info?.SkillLevel = msg.SkillLevel;
			return;
		}
		if (info == null)
			mySkillInfos.Add(info = new() { SkillId = msg.SkillId });
		info.SkillLevel = msg.SkillLevel;
		SdkLogManager.LogSkillLevupEvent((int)msg.SkillId, Math.Max(msg.SkillLevel - 1, 0), msg.SkillLevel);
		Notify(OPCODE_GAME.MsgUpgradeSkill, msg);
	}

	void HandleChangeSkillGroove(ChangeSkillGrooveMsg msg)
	{
		if (!msg.Succeeded || !LegalGroove(msg.GroovePos) || grooves[msg.GroovePos] is not { } groove)
			return;
		var newSkillId = msg.ChangeType == ChangeGrooveType.AddSkill ? msg.SkillId : 0;
		uint oldSkillId = 0;
		if (msg.GrooveType == GrooveType.ShootGroove)
			(oldSkillId, groove.ShootSkillId) = (groove.ShootSkillId, newSkillId);
		else if (msg.GrooveType == GrooveType.KeepGroove)
			(oldSkillId, groove.KeepSkillId) = (groove.KeepSkillId, newSkillId);
		else
			newSkillId = 0;
		var notification = new ClientInnerMsg(OPCODE_GAME.MsgChangeSkillGroove).Put("params", msg)
			.Put("skillId", newSkillId != 0 ? newSkillId : oldSkillId);
		MessageDispatcher.Instance.DispatchMessage(notification);
	}

	void StoreSkill(SkillInfo? info)
	{
		if (info == null)
			return;
		if (GetSkillInfo(info.SkillId) is { } existing)
			(existing.SkillLevel, existing.OwnedCount) = (info.SkillLevel, info.OwnedCount);
		else
			mySkillInfos.Add(info.Clone());
	}
}
