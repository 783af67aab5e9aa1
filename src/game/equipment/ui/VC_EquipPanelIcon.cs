/*
 * Draws one item in a locked, missing or owned state, each with its own override that sets the
 * upgrade button and the bottom text. StoreInit hides parts that ShowOwned can show again, so it
 * has to be called after the item is drawn.
 */
using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>An item on its own, with the key that makes it better. The store shows it without that key.</summary>
public sealed class VC_EquipPanelIcon : VC_BaseEquip
{
	static readonly Colour TooDear = new(1, 0, 0);

	protected override void OnCreated()
	{
		// The handler reads the id when the button is pressed, so setting it once serves whichever
		// item is bound by then.
		Node.Get<Button>("UpgradeButton")?.SetClick(() => EquipManager.Instance.UpgradeEquip(id));
		this.SetText("CanUpgradeText", TextManager.Instance["TXT_00230"]);
	}

	protected override void ShowLocked()
	{
		base.ShowLocked();
		this.SetShown("UpgradeButton", false);
		this.SetText("AppendBottomText", Equipment.StadiumUnlockDetailedText(equip.stadiumLv));
	}

	protected override void ShowMissing()
	{
		base.ShowMissing();
		this.SetShown("UpgradeButton", false);
		// Counts the cards still lacking: a cost of 10 with 4 fragments gives 6.
		this.SetText("AppendBottomText", Fill("TXT_00561", equip.GetUpCardCost() - equip.fragmentCount), show: equip.NotFoundAndHaveFrag);
	}

	protected override void ShowOwned()
	{
		var (cards, coins, basic) = (equip.GetUpCardCost(), equip.GetUpCoinCost(), equip.maxRank < 2);
		// At the highest rank the cost is passed as the count too, so the cards read as complete
		// whatever the player holds.
		ShowCards(equip.IsMaxRank && !basic ? cards : equip.fragmentCount, cards);
		this.SetShown("CanUpgrageImage", equip.canUpgrade);
		this.SetShown("UpgradeButton", equip.canUpgrade);
		this.SetText("AppendBottomText", equip.IsMaxRank ? Equipment.maxRankText : Equipment.NotUpgradeText(cards - equip.fragmentCount), show: !basic && !equip.canUpgrade);
		if (basic)
		{
			this.SetText("AppendText", "");
			this.SetShown("EquipRankText", false);
		}
		this.SetText("CoinCostText", coins.ToString(CultureInfo.InvariantCulture));
		if (Node.Get<Text>("CoinCostText") is { } price)
			price.Colour = Coins > coins ? Colour.White : TooDear;
	}

	static string Fill(string textId, int value) => string.Format(CultureInfo.InvariantCulture, TextManager.Instance[textId], value);

	public void StoreInit()
	{
		this.SetShown("UpgradeButton", false);
		this.SetShown("CanUpgrageImage", false);
	}

	/// <summary>Leaves no trace of an item that the player does not have.</summary>
	public void SetOnlyShowOwner(bool b)
	{
		// A rank below 1 counts as not owned. Passing false changes nothing, so it doesn't bring
		// back a hidden node.
		if (b && equip.rank < 1)
			Node.Active = false;
	}

	public void EnableIsEquipingImage(bool enabled)
	{
		// The image itself stays on in both cases. Only its first child follows the flag.
		this.SetShown("IsEquipingImage", true);
		if (Node.Find("IsEquipingImage")?.Children is [var mark, ..])
			mark.Active = enabled;
	}
}
