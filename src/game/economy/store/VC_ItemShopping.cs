/*
 * Fills a store cell with a skill's look, price, bundle size and the number the player owns, and
 * opens ItemBuyView for that skill when tapped.
 */
using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>A skill in the store.</summary>
public sealed class VC_ItemShopping : Component
{
	Zt4Proto.Skill? currentItem;

	public void SetParams(Zt4Proto.Skill data)
	{
		currentItem = data;
		var skill = data.SkillData;
		this.SetText("ItemName", TextManager.Instance[skill.Name]);
		SkillLook.Show(Node, skill);
		var owned = SkillManager.Instance.GetSkillInfo(data.SkillId)?.OwnedCount ?? 0;
		this.SetText("IHaveCountText", TextManager.Instance.Fill(Texts.Owned, owned), owned != 0);
		// A nonzero diamond price takes precedence over the coin price. The icon and the text
		// below must use the same test, or the amount would appear in the wrong currency.
		GiftHelper.Show(Node, "zuanshiIcon", skill.PriceDiamond != 0 ? "UI/Common/diamond" : "UI/Common/coin");
		this.SetText("PriceText", (skill.PriceDiamond != 0 ? skill.PriceDiamond : skill.PriceCoin).ToString(CultureInfo.InvariantCulture));
		this.SetText("ContentCountText", $"x{skill.Bundle}");
		Get<Button>()?.SetClick(() => ItemBuyView.Open(currentItem));
	}
}
