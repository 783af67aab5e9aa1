/*
 * Opens with a skill as its parameter and offers it for either diamonds or coins. The chosen
 * currency decides the icon, the payment check and the type in the request, and these three must
 * stay in step.
 */
using System.Globalization;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Describes a skill and shows its price before the player buys it.</summary>
public sealed class ItemBuyView : BuyWindow
{
	public static void Open(Zt4Proto.Skill skill) => ViewManager.Instance.OpenWindow(WindowID.Win_ItemBuy, [skill]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		if (paras.Get<Zt4Proto.Skill>(0) is not { SkillData: { } data } skill)
			return;
		// A skill without skill info is described at level 1.
		var level = SkillManager.Instance.GetSkillInfo(skill.SkillId)?.SkillLevel ?? 1;
		ShowItem(TextManager.Instance[data.Name], data.GetIconPath(), SkillLook.Describe(skill, level), "green", $"x{data.Bundle}");
		// A diamond price takes precedence; the coin price only counts if the diamond price is 0.
		if (data.PriceDiamond != 0)
			SetPrice(data.PriceDiamond.ToString(CultureInfo.InvariantCulture), DiamondIcon,
				() => PayDiamonds(data.PriceDiamond, () => RequestPurchase(BuyType.Gem)));
		else
			SetPrice(data.PriceCoin.ToString(CultureInfo.InvariantCulture), CoinIcon,
				() => PayCoins(data.PriceCoin, () => RequestPurchase(BuyType.Coin)));

		void RequestPurchase(BuyType type) =>
			Game.Instance.SendExternalMsg(new ISShopItemMsg { ItemId = skill.SkillId, Count = data.Bundle, Type = type });
	}
}
