using Base;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>An item of equipment, its rank, and how many of its cards the player has collected.</summary>
public sealed class Equipment : IComparable
{
	public const int maxEquipRank = 4;

	readonly string nameId;

	public readonly uint id;
	public readonly Part part;
	public readonly Rarity rarity;
	public readonly string icon;

	/// <summary>The stadium that unlocks the item.</summary>
	public readonly int stadiumLv;
	public readonly int sortValue;
	public readonly uint appearanceId;

	/// <summary>The item's rank, or 0 if the player doesn't own the item.</summary>
	public int rank { get; private set; }

	/// <summary>How many cards the player has collected to unlock or upgrade this item.</summary>
	public int fragmentCount { get; private set; }

	public bool isEquiping { get; private set; }

	float dyeHue;

	public Equipment(EquipData data)
	{
		id = data.EquipId;
		nameId = data.Name;
		part = (Part)data.Part;
		rarity = (Rarity)data.Rarity;
		icon = data.Icon;
		stadiumLv = data.StadiumLv;
		sortValue = data.SortValue;
		appearanceId = data.AppearancId;
	}

	public void SetRank(int ownedRank, int fragments) => (rank, fragmentCount) = (ownedRank, fragments);

	public void Upgrade(int fragments) => SetRank(rank + 1, rank + 1 == maxRank ? 0 : fragmentCount - fragments);

	public void SetEquiping(bool worn) => isEquiping = worn;

	public string name => TextManager.Instance[nameId];

	/// <summary>The hue in which the player has dyed the item, in degrees. 0 keeps the original colours.</summary>
	public float DyeHue
	{
		get => dyeHue;
		set
		{
			dyeHue = value;
			dyeChanged = true;
		}
	}

	public bool dyeChanged { get; private set; }

	public int maxRank => rarity == Rarity.BASIC ? 1 : maxEquipRank;

	public bool IsMaxRank => rank == maxRank;

	public bool NotMaxLevel => !IsMaxRank;

	public bool alreadyHave => rank > 0;

	public bool NotFoundAndHaveFrag => rank == 0 && fragmentCount > 0;

	public bool canUpgrade => NotMaxLevel && fragmentCount >= GetUpCardCost();

	public string iconPath => "UI/EquipIcon/" + icon;

	public string RankIconPath => "UI/Equipments/" + ByRarity("lable_common", "lable_rare", "lable_epic");

	public string RankText => ByRarity(Texts.RarityBasic, Texts.RarityRare, Texts.RarityEpic);

	string ByRarity(string common, string rare, string epic)
	{
		switch (rarity)
		{
			case Rarity.COMMON: return common;
			case Rarity.RARE: return rare;
			case Rarity.EPIC: return epic;
			default:
				Log.Error($"[Equipment] Rarity not found: {rarity}");
				return "";
		}
	}

	EquipUpAttr? NextRankAttribute => EquipManager.Instance.GetEquipAttribute(id, rank + 1);

	public int GetUpCardCost() => NextRankAttribute?.cardCost ?? 0;

	public int GetUpCoinCost() => NextRankAttribute?.coinCost ?? 0;

	/// <summary>How many more cards the player needs to upgrade the item to its highest rank.</summary>
	public int CardsMissing =>
		Enumerable.Range(rank + 1, maxRank - rank).Sum(next => EquipManager.Instance.GetEquipAttribute(id, next)?.cardCost ?? 0) - fragmentCount;

	/// <summary>Returns how many cards the player must collect to unlock the item.</summary>
	public int GetMergeCost() => EquipManager.Instance.GetEquipAttribute(id, 0)?.cardCost ?? 0;

	/// <summary>Returns whether the given item has a higher bonus than this item for at least one attribute.</summary>
	public bool AttrUp(uint id) =>
		EquipManager.Instance.GetEquipAttribute(this.id) is { } own && EquipManager.Instance.GetEquipAttribute(id) is { } other && own.AttrUp(other);

	public int CompareTo(object? obj) => obj switch
	{
		null => 1,
		Equipment other => sortValue.CompareTo(other.sortValue),
		_ => throw new ArgumentException("Only items can be compared with items."),
	};

	/// <summary>Applies the player's data from the server.</summary>
	internal void Update(OwnedEquip state)
	{
		(dyeHue, dyeChanged) = (state.DyeHue, false);
		(isEquiping, rank, fragmentCount) = (state.IsEquiping, state.Rank, state.FragmentCount);
	}

	public static string maxRankText => TextManager.Instance[Texts.MaxRank];

	public static string notFoundText => TextManager.Instance[Texts.ItemNotFoundYet];

	public static string StadiumUnlockText(string stadiumName) => TextManager.Instance.Fill(Texts.StadiumName, stadiumName);
}
