/*
 * Shows a costume part in one of three states: owned and unexpired with its remaining time,
 * expired, or not yet unlocked. Both later states use the card bar if there is something to show
 * on it. Refresh repeats Show for the same part while the cell is visible.
 */
using Engine;

namespace ZT4.Client;

/// <summary>A part of a costume, such as a hat, with the player's progress towards unlocking it.</summary>
public sealed class VC_CostumePart : Component
{
	static readonly Colour notFoundColor = Colour.White, remainTimeColor = new(1, 0.922f, 0.016f);

	public uint partId { get; set; }

	public void Show(uint partId)
	{
		this.partId = partId;
		Node.Active = true;
		Get<Button>()?.SetClick(() => VC_CostumePartShow.Open(this.partId));
		if (EquipManager.Instance.GetCostumePart(partId) is not { } part)
			return;
		this.SetText("CostumePartName", CostumeText.Name(part.PartName));
		this.SetSprite("CostumeIcon", CostumeHelper.GetIcon(part));
		this.SetShown("SelectedImage", EquipManager.Instance.CostumePartEquiped(partId));
		CostumePartLooked();

		var data = EquipManager.Instance.GetCostumePartData(partId);
		// Without data the end time counts as 0, which makes the result negative.
		var timeLeft = (data?.EndTime ?? 0) - TimeHelper.utcNow;
		// An unlocked part counts as having cards even if its card count is 0, so an expired one
		// still gets a bar.
		var (isComplete, hasCards) = (data is { Combined: true }, data is { Combined: true } or { FragCount: > 0 });
		// A part with exactly 0 seconds left is still valid.
		var valid = isComplete && timeLeft >= 0;
		this.SetShown("MaskImage", !isComplete);
		this.SetShown("PassDueImage", isComplete && !valid && part.Renewable);
		this.SetShown("CardImage", hasCards);
		this.SetSprite("CardImage", valid ? "UI/Suite/icon_time" : "UI/Common/icon_card");
		string description = valid ? CostumeText.FormatTimeLeft(timeLeft) : TextManager.Instance[Texts.CostumePartNotFoundYet];
		// Hidden for parts that have cards but aren't valid, since the bar describes those.
		this.SetText("BottemDescText", description, show: valid || !hasCards);
		if (Node.Get<Text>("BottemDescText") is { } note)
			note.Colour = valid ? remainTimeColor : notFoundColor;
		if (Node.GetBelow<ESlider>() is not { } bar)
			return;
		// hasCards implies that data isn't null. With 5 cards of 20 the bar gets 0.25 and the text
		// 5/20; its image tells expired parts from locked ones.
		if (hasCards && !valid)
			bar.SetParams((float)data!.FragCount / part.CardsCost, $"{data.FragCount}/{part.CardsCost}", null,
				isComplete ? "UI/Suite/Suit_bar01" : "UI/Suite/Suit_bar02");
		else
			bar.Node.Active = false;
	}

	public void CostumePartLooked() => this.SetShown("NewImage", Tips.Instance.IsNewCostumePart(partId));

	public void Refresh()
	{
		if (Node.ActiveInTree)
			Show(partId);
	}
}
