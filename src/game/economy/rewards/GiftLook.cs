/*
 * Turns a reward into the texts, image paths and card colour that the reward views display. The
 * overloads of Of lead to the one with a global id, except that a reward with a script only gets
 * its count. That overload resolves the id to a type and an index, and then asks the manager for
 * that type. Jersey numbers take a separate path, because their count can be a duration in hours.
 * Unknown rewards are logged or reported and still get a look with empty paths and their count, so
 * callers never receive null.
 */
using Base;
using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>The name, the images and the card colour of a reward.</summary>
/// <param name="Count">The number of items, or how long the player can use the reward</param>
/// <param name="Colour">The colour of the reward's card, as in the names of the card images</param>
/// <param name="BackgroundPath">The background image if the reward is a jersey number, otherwise null</param>
public sealed record GiftLook(string ImagePath, string Name, string Count, string Colour = "blue", string? BackgroundPath = null)
{
	/// <summary>
	/// As a count, -1 means that the reward is unlimited. It has to be compared before the count is
	/// formatted or multiplied.
	/// </summary>
	const int Forever = -1, SecondsOfHour = 3600;

	/// <summary>
	/// Marks special jersey numbers from the store, which have this value instead of a digit. If such a number is a reward, a general blue
	/// or golden image is shown instead of the number's own image.
	/// </summary>
	const int RandomDigit = 2;

	/// <summary>
	/// A RandomNumber index above this is a special number, and the rest is its rank: 14 gives rank
	/// 4, the golden image.
	/// </summary>
	const int SpecialNumberOffset = 10;

	static EquipManager Items => EquipManager.Instance;

	/// <summary>
	/// Falls back to the normal image if there is no large version, so the path can be used for any
	/// reward.
	/// </summary>
	public string LargeImagePath => Engine.Assets.Exists(ImagePath + GiftHelper.LargeSuffix) ? ImagePath + GiftHelper.LargeSuffix : ImagePath;

	/// <summary>Returns the images and texts for a reward.</summary>
	public static GiftLook Of(Attachment reward) =>
		reward.Script.Length > 0 ? new("", "", GetValueHelper.Instance.GetValueByK(reward.Count)) : Of(reward.GlobalId, reward.Count);

	/// <param name="index">The reward's id within its type</param>
	public static GiftLook Of(IndexType kind, uint index, int count) => Of((uint)ECSIndexHelper.Instance.GetGlobalIdBySecondId(kind, index), count);

	/// <summary>
	/// For most types, count is a quantity. For special jersey numbers it's in hours, and a costume
	/// ignores it and shows the valid time of its first part, or 0 without parts.
	/// </summary>
	public static GiftLook Of(uint globalId, int count)
	{
		var number = GetValueHelper.Instance.GetValueByK(count);
		if (ECSIndexHelper.Instance.GetSecondIndexInfo(globalId) is not { } item)
		{
			Log.Error($"Unknown reward type: {globalId}");
			return new("", "", number);
		}
		var index = item.Index;
		// The guards look up the item's data. If there is none, the guard fails and the reward
		// falls through to ReportUnknown, just like a type without a case. The guarded
		// RandomNumber case must stay above the plain one, which would otherwise catch special
		// numbers as well and show them in blue.
		return item.IndexType switch
		{
			IndexType.Equipment when Items.GetEquipment(index) is { } e => new(e.iconPath, e.name, number, ColourOf(e.rarity)),
			IndexType.Skill when SkillManager.Instance.GetServerSkill(index)?.SkillData is { } s => new(s.GetIconPath(), Translate(s.Name), number),
			IndexType.ChestDrop => new(ChestManager.Instance.GetIconFromGlobalId(globalId),
				ChestManager.Instance.GetChestNameWithGlobalId(globalId), number, "violet"),
			IndexType.Coin => new("UI/Common1/icon_gold_big", Translate(Texts.Coins), number, "grey"),
			IndexType.Diamond => new("UI/Common1/icon_diamond_big", Translate(Texts.Diamonds), number),
			IndexType.Appearance when Items.GetBaseAppearance(index) is { } a =>
				new(BaseAppearanceHelper.GetIconPath(a), EquipPartHelper.GetString(a.Part), number),
			IndexType.Energy => new("UI/Main/Icon_Life", Translate(Texts.Energy), count == Forever ? Translate("TXT_RecoverTotal") : number, "green"),
			IndexType.LeagueIntegral => new("UI/Common/icon_trophy", Translate(Texts.Points), number, "gold"),
			IndexType.CostumePart when Items.GetCostumePart(index) is { } p => new(CostumeHelper.GetIcon(p), Translate(p.PartName), number, "violet"),
			IndexType.Costume when Items.GetCostume(index) is { } c => new(CostumeHelper.GetIcon(c), Translate(c.CostumeName),
				TimeHelper.getDayAndHourStr(c.Parts.FirstOrDefault()?.ValidTime ?? 0), "gold"),
			IndexType.Jersey when Items.GetJerseyBaseData(index) is { } j => new(JerseyHelper.GetIconPath(j), Translate(j.Name), number),
			IndexType.JerseyNumber when Items.GetNumberBaseData(index) is { } n => OfNumber(n, count),
			IndexType.LotteryChip => new("UI/Roulette/icon_Coupon", Translate(Texts.WheelChips), number, "violet"),
			IndexType.PveEnergy => new("UI/Main/icon_energy", Translate(Texts.CareerEnergy),
				count == Forever ? Translate("TXT_RecoverTotal") : number, "green"),
			IndexType.AdTicket => new("UI/Common/ad_ticket2", Translate("TXT_AdTicket"), number),
			IndexType.VipExp => new("UI/Common/vip_exp", "VIP", number, "gold"),
			IndexType.SpecialAdTicket => new(AdsUtility.IconPath((SpecialAdTicketType)index), AdsUtility.Description((SpecialAdTicketType)index),
				count == Forever ? "∞" : number),
			IndexType.PveEnergyLimitAdd => new("UI/Common/icon_pve_energy_limit", Translate("TXT_EnergyLimit"), number, "green"),
			IndexType.EnergyLimitAdd => new("UI/Common/icon_energy_limit", Translate("TXT_TicketLimit"), number, "green"),
			IndexType.RandomEquipCard => new("UI/Common/r_equip_card_yellow", Translate("TXT_Random_Equip_Yellow"), number, "gold"),
			IndexType.SkillPack => new(GiftHelper.GetSkillPackIcon((int)index), Translate("TXT_SkillPack"), number),
			IndexType.RandomNumber when index > SpecialNumberOffset => OfSpecialNumber((int)index - SpecialNumberOffset, count),
			IndexType.RandomNumber => index == 1
				? new("UI/Roulette/number_green", Translate("TXT_Random_Number_Green"), number, "green")
				: new("UI/Roulette/number_blue", Translate("TXT_Random_Number_Blue"), number),
			_ => ReportUnknown(),
		};

		// Reports the type and index too, since the global id alone doesn't show which lookup
		// failed.
		GiftLook ReportUnknown()
		{
			Engine.MissingAssets.Report($"No image for reward {globalId} ({item.IndexType} {index})");
			return new("", "", number);
		}
	}

	static string Translate(string id) => TextManager.Instance[id];

	/// <summary>
	/// Any rarity that isn't listed gets a grey card.
	/// </summary>
	static string ColourOf(Rarity rarity) => rarity switch
	{
		Rarity.EPIC => "violet",
		Rarity.RARE => "blue",
		Rarity.COMMON => "green",
		_ => "grey",
	};

	/// <summary>
	/// Both conditions must hold for the general image: an ordinary number 2 still shows its own
	/// image, with its rarity as the background. Only special numbers read count as hours; for
	/// others it's a quantity.
	/// </summary>
	static GiftLook OfNumber(JerseyNumberBaseData number, int count) => number switch
	{
		{ Special: true, Number: RandomDigit } => OfSpecialNumber(number.Rank, count),
		_ => new(NumberHelper.GetIconPath(number), Translate(Texts.ShirtNumber),
			number.Special ? FormatDuration(count, "∞") : GetValueHelper.Instance.GetValueByK(count),
			BackgroundPath: NumberHelper.GetRarityImagePath(number)),
	};

	/// <summary>
	/// Only rank 4 is golden; every other rank gets the blue image and the default blue card.
	/// </summary>
	static GiftLook OfSpecialNumber(int rank, int hours) => rank == 4
		? new("UI/Roulette/s_number_yellow", Translate("TXT_Random_SpecialNumber_Yellow"), FormatDuration(hours, Translate("TXT_Forever")), "gold")
		: new("UI/Roulette/s_number_blue", Translate("TXT_Random_SpecialNumber_Blue"), FormatDuration(hours, Translate("TXT_Forever")));

	/// <summary>
	/// Converts hours to the seconds that TimeHelper is given, so 24 becomes 86400. The caller
	/// passes the text for -1, because some looks show a symbol and others a word.
	/// </summary>
	static string FormatDuration(int hours, string forever) => hours == Forever ? forever : TimeHelper.getDayAndHourStr(hours * SecondsOfHour);
}
