using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A button that scrolls to the balls, gloves or boots in the wardrobe.</summary>
public sealed class EquipPartButton : PartButton
{
	public Image? _AdsImage { get; set; }

	public Image? _upGradeImage { get; set; }

	protected override string ImagePath => EquipPartHelper.GetTexPath(Part);

	protected override bool HasNew => Tips.Instance.HaveNewEquip(Part);

	public void SetParams(Dictionary<Part, EquipPartButton> e, Part part, Action<Part> action)
	{
		Bind(e.Values, part, () =>
		{
			action(part);
			SetSelected();
		});
		SetAds();
		UpgradeTip();
	}

	protected override void OnStarted()
	{
		if (Wardrobe?.currentPart == 0)
			SetSelected();
	}

	public void UpgradeTip() => SetUpGradeActivity(canUpgrade(Part));

	public void SetUpGradeActivity(bool activity)
	{
		if (_upGradeImage != null)
			_upGradeImage.Node.Active = activity;
	}

	public static bool canUpgrade(Part part) => canUp(EquipManager.Instance.GetEquipIdsWithPart(part));

	public static bool canUp(List<uint> ids) => ids.Exists(static id => EquipManager.Instance.GetEquipment(id) is { rank: > 0, canUpgrade: true } item
		&& item.stadiumLv <= DataCenter.Instance.UnlockedMaxStaNum);

	/// <summary>
	/// Shows a video icon on the button if the player can earn cards for this type of equipment by watching a video. The icon is hidden if
	/// the player can already upgrade an item of this type.
	/// </summary>
	public void SetAds()
	{
		if (_AdsImage != null)
			_AdsImage.Node.Active = OfferedItem is { } offered && offered.part == Part && !canUpgrade(Part);
	}

	/// <summary>The item for which the player gets cards if they watch a video, or null if they don't need any more of them.</summary>
	internal static Equipment? OfferedItem =>
		AdsManager.Instance.GetAdsRecord(AdsManager.EquipAdsId) is { RemainCount: > 0 } offer
			&& ECSIndexHelper.Instance.GetSecondIndex(offer.RewardGlobalId) is var id
			&& EquipManager.Instance.GetEquipment((uint)id) is { CardsMissing: > 0 } item ? item : null;
}
