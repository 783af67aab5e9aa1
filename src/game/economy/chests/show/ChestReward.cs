using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;
using static ZT4.Client.OpenChestShow;

namespace ZT4.Client;

/// <summary>A reward from a chest, and how many of its cards the player has collected.</summary>
public sealed record ChestReward(ContentType Type, uint Id, int Count)
{
	/// <summary>The number of cards for this item that the player had before opening the chest.</summary>
	public int OwnedCards { get; init; }

	public int NeededCards { get; init; }

	public int NextRankCards { get; init; }

	/// <summary>Whether the player now owns the item, because the chest contained its last missing card.</summary>
	public bool UnlocksItem { get; init; }

	/// <summary>The number of cards that the player doesn't need for this item, which are converted to coins.</summary>
	public int SpareCards { get; init; }

	public int SpareCoins { get; init; }

	/// <summary>How much longer the player can wear a temporary costume because of this reward, in seconds.</summary>
	public int CostumeSeconds { get; init; }

	static EquipManager Items => EquipManager.Instance;

	public uint GlobalId => Type switch
	{
		ContentType.Coin => (uint)ECSIndexHelper.Instance.GetCoinGlobalId(),
		ContentType.Diamond => (uint)ECSIndexHelper.Instance.GetDiamondGlobalId(),
		_ => (uint)ECSIndexHelper.Instance.GetGlobalIdBySecondId(Type switch
		{
			ContentType.Equipment => IndexType.Equipment,
			ContentType.BaseAppearance => IndexType.Appearance,
			ContentType.Skill => IndexType.Skill,
			ContentType.CostumePart => IndexType.CostumePart,
			ContentType.Jersey => IndexType.Jersey,
			_ => IndexType.JerseyNumber,
		}, Id),
	};

	public GiftLook Look => GiftLook.Of(GlobalId, Count);

	/// <summary>A short description of the reward.</summary>
	public string Description => Type switch
	{
		ContentType.Coin => TextManager.Instance[Texts.CoinsPurpose],
		ContentType.Diamond => TextManager.Instance[Texts.DiamondsPurpose],
		ContentType.Equipment when Items.GetEquipment(Id) is { } e => EquipmentDescription.Create(e),
		ContentType.BaseAppearance when Items.GetBaseAppearance(Id) is { } a => EquipPartHelper.GetString(a.Part),
		ContentType.Jersey when Items.GetJerseyBaseData(Id) is { } j => EquipPartHelper.GetString(j.Part),
		ContentType.CostumePart when Items.GetCostume(EquipManager.PartToCostumeId(Id)) is { } c => TextManager.Instance[c.CostumeName],
		ContentType.Skill when SkillManager.Instance.GetServerSkill(Id) is { } s => SkillLook.Describe(s, 1),
		_ => "",
	};

	/// <summary>Lists the rewards in a chest, and combines identical ones.</summary>
	public static List<ChestReward> FromContent(ChestContent content)
	{
		List<ChestReward> all = [new(ContentType.Diamond, 0, content.Diamond), new(ContentType.Coin, 0, content.Coin)];
		foreach (var c in content.CostumeParts)
			all.Add(new(ContentType.CostumePart, c.PartId, c.FragCount)
			{
				OwnedCards = c.LastFragCount,
				NeededCards = Items.GetCostumePart(c.PartId)?.CardsCost ?? 0,
				UnlocksItem = c.IsNew,
				CostumeSeconds = c.Frag2Time,
			});
		foreach (var e in content.Equips)
			all.Add(new(ContentType.Equipment, e.EquipId, e.FragCount)
			{
				OwnedCards = e.LastFragCount,
				NeededCards = RequiredCards(e),
				NextRankCards = e.IsNew ? Items.GetEquipment(e.EquipId)?.GetUpCardCost() ?? 0 : 0,
				UnlocksItem = e.IsNew,
				SpareCards = e.Frag2CoinCount,
				SpareCoins = e.TotalCoinCount,
			});
		foreach (var j in content.Jerseys)
			all.Add(new(ContentType.Jersey, j.JerseyId, j.FragCount)
			{
				OwnedCards = j.LastFragCount,
				NeededCards = Items.GetJerseyBaseData(j.JerseyId)?.CardsCost ?? 0,
				UnlocksItem = j.IsNew,
				SpareCards = j.Frag2CoinCount,
				SpareCoins = j.TotalCoinCount,
			});
		foreach (var a in content.Appearances)
			all.Add(new(ContentType.BaseAppearance, a.AppearanceId, a.FragCount)
			{
				OwnedCards = a.LastFragCount,
				NeededCards = Items.GetBaseAppearance(a.AppearanceId)?.CardCost ?? 0,
				UnlocksItem = a.IsNew,
				SpareCards = a.Frag2CoinCount,
				SpareCoins = a.TotalCoinCount,
			});
		foreach (var s in content.Skills)
			all.Add(new(ContentType.Skill, s.SkillId, s.SkillCount));
		foreach (var n in content.JerseyNumbers)
			all.Add(new(ContentType.JerseyNumber, n.NumberId, n.Count));
		return [.. all.Where(static r => r.Count > 0).GroupBy(static r => (r.Type, r.Id)).Select(static same => same.Aggregate(Merge))];
	}

	/// <summary>Combines two rewards that contain cards for the same item.</summary>
	static ChestReward Merge(ChestReward first, ChestReward later) => first with
	{
		Count = first.Count + later.Count,
		NextRankCards = Math.Max(first.NextRankCards, later.NextRankCards),
		UnlocksItem = first.UnlocksItem || later.UnlocksItem,
		SpareCards = first.SpareCards + later.SpareCards,
		SpareCoins = first.SpareCoins + later.SpareCoins,
		CostumeSeconds = first.CostumeSeconds + later.CostumeSeconds,
	};

	static int RequiredCards(EquipFrag cards)
	{
		if (Items.GetEquipment(cards.EquipId) is not { } item)
			return 0;
		return cards.IsNew || cards.Equip is not { Rank: > 0 } ? item.GetMergeCost() : item.GetUpCardCost();
	}
}
