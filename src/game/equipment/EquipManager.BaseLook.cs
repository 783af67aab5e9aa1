using System.Collections;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Manages appearance items, such as hairstyles and skin colours: which ones exist, and which ones the player owns and uses.
partial class EquipManager
{
	readonly Dictionary<uint, BaseAppearance> baseAppearanceDic = new(64);
	readonly UsingBaseAppearance usingBaseAppearance = new();
	readonly List<OwnedBaseAppearance> ownedBaseAppearances = new(32);

	/// <summary>The local player's face and body.</summary>
	public UsingBaseAppearance UsingBaseAppearance => usingBaseAppearance;

	public Node? BaseAppearancePrefab => field ??= ResourceManager.Instance.Load<Node>("UIPrefab/ViewComponet/Equipment/VC_BaseAppearance");

	void FillBaseAppearancesConfig(EquipConfigsMsg configsMsg)
	{
		baseAppearanceDic.Clear();
		baseAppearanceConfigInited = true;
		foreach (var look in configsMsg.BaseAppearance)
			if (!baseAppearanceDic.TryAdd(look.BaseAppearanceId, look))
				Log.Error($"Duplicate base appearance in the catalogue: {look.BaseAppearanceId}");
	}

	IEnumerator HandleMyUsingAppearance(Zt4Proto.UsingBaseAppearance message)
	{
		yield return Wait.Until(() => baseAppearanceConfigInited);
		baseAppearanceInited = true;
		usingBaseAppearance.copyFromProto(message);
		DressMyPlayer();
		PlayIdle();
	}

	/// <summary>Shows the player's character after all equipment data has arrived from the server.</summary>
	IEnumerator SetModel()
	{
		yield return Wait.Until(() => Inited);
		if (Player.GetMyPlayer()?.GetModel() is { } model)
			model.Active = true;
		DressMyPlayer();
		HeadSculpture.Instance?.CaptureMyPlayerHead();
		PlayIdle();
		Ball.GetBall()?.ChangeModel(EntityGenerator.Instance.BuildBall(0), true);
	}

	static void DressMyPlayer() => Player.GetMyPlayer()?.ChangeModel(EntityGenerator.Instance.MyPlayer(DataCenter.Instance.male, true, false), false);

	static void PlayIdle() => Player.GetMyPlayer()?.SetAnimationClip(AnimationId.IdelMale1);

	void HandleGainBaseAppearanceMsg(GainBaseAppearanceMsg message)
	{
		foreach (var gained in message.Appearances)
		{
			ownedBaseAppearances.RemoveAll(o => o.AppearanceId == gained.AppearanceId);
			ownedBaseAppearances.Add(gained);
			if (gained.IsNew)
				Tips.Instance.AddNewBA(gained.AppearanceId);
		}
	}

	/// <summary>Asks the server to change the player's hair, skin or another part of their face or body.</summary>
	public void ReplaceBaseAppearance(uint id)
	{
		if (GetBaseAppearance(id) is { } look && (look.IsDefault || GetOwnedAppearanceFrag(id) == -1))
			Game.Instance.SendExternalMsg(new ReplaceBaseAppearanceMsg { ReplacedId = id, Part = (uint)look.Part });
	}

	void HandleReplaceBaseAppearanceMsg(ReplaceBaseAppearanceMsg answer)
	{
		if (answer.Failed)
			return;
		usingBaseAppearance.setNum((Part)answer.Part, answer.ReplacedId);
		Notify(OPCODE_GAME.MsgAppearanceReplace, (EquipInnerMsg.AppearanceId, answer.ReplacedId));
		if ((Part)answer.Part == Part.Ball)
			Ball.GetBall()?.ChangeModel(EntityGenerator.Instance.BuildBall(answer.ReplacedId), false);
		// The wardrobe shows a new hairstyle without the costume's helmet, which would cover it.
		else if (ViewManager.Instance.CurrentViewID == ViewID.PlayerShowView)
			EntityGenerator.Instance.MyPlayerChangedBaseAppearanceNoCostume(answer.ReplacedId);
		else
			RebuildMyPlayer();
		RedrawPortrait();
	}

	public BaseAppearance? GetBaseAppearance(uint id) => baseAppearanceDic.GetValueOrDefault(id);

	/// <summary>
	/// Returns how many cards the player has collected for an appearance item, such as a hairstyle, or -1 if it's unlocked.
	/// </summary>
	public int GetOwnedAppearanceFrag(uint id) => ownedBaseAppearances.Find(o => o.AppearanceId == id)?.FragCount ?? 0;

	public uint GetUsingBaseAppearance(Part part) => usingBaseAppearance.getNum(part);

	public bool IsUsingAppearance(uint id) => GetBaseAppearance(id) is { } look && GetUsingBaseAppearance(look.Part) == id;

	static bool FitsGender(BaseAppearance look, bool male) =>
		look.Gender == Zt4Proto.Appearance.Types.Gender.Common
			|| look.Gender == (male ? Zt4Proto.Appearance.Types.Gender.Male : Zt4Proto.Appearance.Types.Gender.Female);

	/// <summary>Returns the player's appearance items, such as hairstyles and skin colours, grouped by part of the body.</summary>
	public Dictionary<Part, List<BaseAppearance>> GetOwnedBaseAppearances()
	{
		var all = new Dictionary<Part, List<BaseAppearance>>();
		for (var part = Part.SkinColor; part <= Part.FaceTattoo; part++)
			all[part] = [];
		var defaults = baseAppearanceDic.Values.Where(b => b.IsDefault && FitsGender(b, DataCenter.Instance.male));
		var owned = ownedBaseAppearances.Select(o => GetBaseAppearance(o.AppearanceId)).OfType<BaseAppearance>();
		foreach (var look in defaults.Concat(owned))
			if (all.TryGetValue(look.Part, out var list) && !list.Contains(look))
				list.Add(look);
		return all;
	}

	/// <summary>Returns the id of a random appearance item for a part of the body, or 0 if there is none.</summary>
	public uint GetRandomBaseAppearanceWithPart(bool male, Part part)
	{
		var candidates = baseAppearanceDic.Values.Where(b => b.Part == part && FitsGender(b, male)).ToList();
		return candidates.Count == 0 ? 0 : candidates[Chance.Visual.Next(candidates.Count)].BaseAppearanceId;
	}

	public UsingBaseAppearance GetRandomBaseAppearance(bool male)
	{
		UsingBaseAppearance look = new();
		ReadOnlySpan<Part> parts = [Part.SkinColor, Part.HairDecorate, Part.Eyes, Part.Mouth, Part.FaceTattoo, Part.Beard, Part.EyesDecorate];
		foreach (var part in parts)
			look.setNum(part, GetRandomBaseAppearanceWithPart(male, part));
		return look;
	}
}
