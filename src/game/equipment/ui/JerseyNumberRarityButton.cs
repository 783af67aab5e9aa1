/*
 * Represents one rarity in a group of buttons, with its bonus and a red dot for new numbers.
 * SetParams has to run first, because it supplies the rarity and the shared list that the other
 * methods use. SetSelected passes its own rarity to all buttons in that list, and each one
 * compares it with its own in Select.
 */
using Engine;

namespace ZT4.Client;

/// <summary>A button that scrolls to the jersey numbers of one rarity.</summary>
public sealed class JerseyNumberRarityButton : Component
{
	static readonly Colour[] rarityColors = [.. new[] { "#5FA405", "#2ECFEC", "#EA63E8", "#FEC647", "#F2624D", "#687FA3" }.Select(Colour.Parse)];

	List<JerseyNumberRarityButton> buttons = [];
	int rarity;

	public Image? _iconUnselected { get; set; }

	public Image? _iconSelected { get; set; }

	public Image? _redTipImage { get; set; }

	public Text? _attribText { get; set; }

	public void SetParams(List<JerseyNumberRarityButton> list, int rarity, Action<int> action)
	{
		(buttons, this.rarity) = (list, rarity);
		Get<Button>()?.SetClick(() => action(rarity));
		if (_iconUnselected != null)
			_iconUnselected.Sprite = ResourceManager.Instance.Load<Sprite>(JerseyNumberPartHelper.GetTexPath(rarity, false));
		if (_iconSelected != null)
			_iconSelected.Sprite = ResourceManager.Instance.Load<Sprite>(JerseyNumberPartHelper.GetTexPath(rarity, true));
		UITools.SetTextOrNull(_attribText, DescribeBonus());
		// Rarities count from 1, so 0 leaves the button unselected until OnStarted or a scroll
		// selects one.
		Select(0);
		RedTip();
	}

	/// <summary>Returns how much jersey numbers of this rarity improve an attribute, or a question mark if the bonuses differ.</summary>
	string DescribeBonus()
	{
		if (rarity > NumberHelper.MaxRank)
			return "+ ?";
		if (EquipManager.Instance.GetNumberBaseDataFirst(rarity) is not { } first)
			return "";
		// The first entry stands for the whole rarity. A percentage is stored as a fraction, so
		// 0.05 is shown as "+ 5%".
		return "+ " + (first.IsAddPercentage ? NumberHelper.Format(first.StatValue * 100) + "%" : NumberHelper.Format(first.StatValue));
	}

	protected override void OnStarted()
	{
		if (rarity == 1)
			SetSelected();
	}

	public void SetSelected()
	{
		foreach (var button in buttons)
			button.Select(rarity);
	}

	public void Select(int selectedRarity)
	{
		var selected = selectedRarity == rarity;
		if (_iconSelected != null)
			_iconSelected.Node.Active = selected;
		if (_iconUnselected != null)
			_iconUnselected.Node.Active = !selected;
		// Rarity 1 uses the first colour and rarity 6 the last, so a higher rarity needs another
		// entry in rarityColors.
		if (_attribText != null)
			_attribText.Colour = selected ? Colour.White : rarityColors[Math.Max(0, rarity - 1)];
	}

	public void RedTip()
	{
		if (_redTipImage != null)
			_redTipImage.Node.Active = Tips.Instance.NumberRarityHasNew(rarity);
	}
}
