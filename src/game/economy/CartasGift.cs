/*
 * Fills one gift cell with icon, name and amount. The gift's global id is resolved to a type and
 * an index within that type, and Picture turns these into an image path.
 */
using Engine;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>One gift on a card: what it is and how many.</summary>
public sealed class CartasGift : ViewComponetBase
{
	public void SetCartasGiftInfo(VC_GiftItem gift)
	{
		// A negative index becomes 0, because casting -1 directly to uint would give 4294967295.
		var index = (uint)Math.Max(0, ECSIndexHelper.Instance.GetSecondIndex((uint)gift.id));
		if (Node.Get<Image>("GiftIcon") is { } icon)
			icon.Sprite = Assets.Load<Sprite>(Picture(ECSIndexHelper.Instance.GetSecondIndexInfo((uint)gift.id)?.IndexType, index));
		// The number -1 stands for an unlimited amount.
		this.SetText("GiftName", gift.number == -1 ? "∞" : GetValueHelper.Instance.GetValueByK(gift.number));
	}

	/// <summary>
	/// Only equipment uses the index, and unknown equipment gives an empty path. An unresolved id
	/// or unlisted type gets the diamond icon.
	/// </summary>
	static string Picture(IndexType? type, uint index) => type switch
	{
		IndexType.Equipment => EquipManager.Instance.GetEquipment(index)?.iconPath ?? "",
		IndexType.Skill => "UI/kit/icon-skills",
		IndexType.ChestDrop => "UI/kit/icon-chest-common",
		IndexType.Coin => "UI/Common1/icon_gold_big",
		IndexType.Energy => "UI/Main/Icon_Life",
		IndexType.PveEnergy => "UI/Main/icon_energy",
		IndexType.LotteryChip => "UI/Roulette/icon_Coupon",
		IndexType.AdTicket or IndexType.SpecialAdTicket => "UI/Common/ad_ticket2",
		IndexType.VipExp => "UI/Common/vip_exp",
		IndexType.PveEnergyLimitAdd => "UI/Common/icon_pve_energy_limit",
		IndexType.EnergyLimitAdd => "UI/Common/icon_energy_limit",
		_ => "UI/Common1/icon_diamond_big",
	};
}
