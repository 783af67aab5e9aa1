/*
 * Fills one pack cell from its config and the player's purchase count, then offers a purchase
 * button, a claim button or a sold-out text. SetParams does the whole refresh and ends with
 * ShowRewards. Calling it again is also what re-enables the claim button after ClaimFreePack has
 * turned it off.
 */
using Engine;
using Zt4Proto;
using static Zt4Proto.ECSIndexes.Types;

namespace ZT4.Client;

/// <summary>A daily or weekly pack in the store.</summary>
public sealed class VC_CyclePack : Component
{
	/// <summary>
	/// SetParams indexes this with idx, which must therefore be 0 to 3; anything else throws.
	/// </summary>
	static readonly string[] colours = ["green", "blue", "gold", "violet"];

	public void SetParams(IapCyclePackConfg config, int idx)
	{
		var packs = IapPackManager.Instance;
		var purchasesLeft = config.BuyLimit - packs.GetBuyCount(config.Id);
		var (free, soldOut) = (IapPackManager.IsFree(config), purchasesLeft <= 0);
		var levelCount = packs.GetPackMaxLevel(config.Name, config.Gear);
		this.SetText("BuyLimitText",
			$"{(string)TextManager.Instance["TXT_Purchase_limit"]}{purchasesLeft}", config.BuyLimit > 1 && !soldOut);
		this.SetText("LvText", $"{config.Level}/{levelCount}", levelCount > 1);
		this.SetSprite("Bg", "UI/kit/card-" + colours[idx]);

		var price = PayManager.Instance.GetPrice(config.GoogleId);
		var buyButton = this.SetButton("BuyButton", price, () => PayManager.Instance.EngineToAndroid(config.GoogleId))!;
		// At most one of the two buttons is active. A paid pack with a limit of 3 and 1 purchase
		// has 2 left and shows its price; at 0 left, both buttons go and SoldoutText appears.
		buyButton.Node.Active = !free && !soldOut;
		var claimButton = this.SetButton("FreeButton", TextManager.Instance[Texts.Claim], () => ClaimFreePack(config))!;
		claimButton.Node.Active = free && !soldOut;
		claimButton.Interactable = true;
		this.SetText("SoldoutText", TextManager.Instance[free ? Texts.Claimed : "TXT_Store_SoldOut"], soldOut);
		ShowRewards(config, free);
	}

	// Claims a free pack, and disables its button until the server responds.
	void ClaimFreePack(IapCyclePackConfg config)
	{
		Node.Get<Button>("FreeButton")!.Interactable = false;
		IapPackManager.Instance.RequestBuyIapPack(config.GoogleId);
	}

	/// <summary>Shows the contents of the daily or weekly pack.</summary>
	void ShowRewards(IapCyclePackConfg config, bool free)
	{
		List<Attachment> shownRewards = [];
		foreach (var reward in config.Rewards)
			switch (ECSIndexHelper.Instance.GetSecondIndexInfo(reward.GlobalId)?.IndexType)
			{
				// A paid pack shows these two kinds in their own texts. In a free pack they join
				// the ordinary reward cells, as does a reward whose id has no index info.
				case IndexType.VipExp when !free: this.SetText("VipExpText", $"{reward.Count}"); break;
				case IndexType.AdTicket when !free: this.SetText("AdTicketText", $"{reward.Count}"); break;
				default: shownRewards.Add(reward); break;
			}
		if (Node.FindChildRecursive("CompositeBox") is { } box)
			box.Active = !free;
		this.SetShown("FreeText", free);
		if (Node.FindChildRecursive("Content") is not { Children: [var template, ..] } list)
			return;
		// Runs past the rewards to hide leftover cells: 5 rewards in 3 cells add 2 copies of the
		// first, while 2 rewards in 3 cells switch the third off.
		for (var i = 0; i < Math.Max(shownRewards.Count, list.Children.Count); i++)
		{
			var cell = i < list.Children.Count ? list.Children[i] : template.Copy(list);
			cell.Active = i < shownRewards.Count;
			if (cell.Active)
				GiftHelper.Update(cell, shownRewards[i]);
		}
	}
}
