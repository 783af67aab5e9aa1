using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// A skill in the list or in its own window. Shows the skill's level, how many the player owns, and whether it's new, equipped or locked.
/// </summary>
public sealed class VC_SkillItem : Component
{
	Zt4Proto.Skill? skill;
	SkillInfo? skillInfo;
	Action<Zt4Proto.Skill>? onPoint;
	GrooveType grooveType;
	bool isNewed;
	Text countText = null!;

	/// <summary>The outline colour of the text that shows how many copies the player owns, if they can upgrade the skill.</summary>
	public Colour _upgradeOutlineColor { get; set; } = Colour.Parse("#17A14B");

	public Colour _defaultOutlineColor { get; set; } = Colour.Parse("#050D1A");

	protected override void OnCreated()
	{
		countText = Node.Get<Text>("CountText")!;
		Get<Button>()?.SetClick(OnPoint);
	}

	protected override void OnEnabled()
	{
		if (Node.FindChildRecursive("SkillIcon") is { } icon)
			SkillLook.Reset(icon);
	}

	public uint GetSkillId() => skill?.SkillId ?? 0;

	/// <param name="onPopUp">Whether the skill is shown in its own window instead of the list</param>
	public void SetParams(Zt4Proto.Skill skill, Action<Zt4Proto.Skill>? onPoint, GrooveType grooveType, bool onPopUp)
	{
		(this.skill, this.onPoint, this.grooveType) = (skill, onPoint, grooveType);
		skillInfo = SkillManager.Instance.GetSkillInfo(skill.SkillId);
		isNewed = Tips.Instance.IsNewSkill(skill.SkillId);
		var data = skill.SkillData;
		var stadium = DataCenter.Instance.UnlockedMaxStaNum;
		var ownedCount = skillInfo?.OwnedCount ?? 0;
		var locked = stadium < data.StadiumLv && ownedCount == 0;

		SkillLook.Show(Node, data);
		this.SetText("NameText", TextManager.Instance[data.Name], !onPopUp);
		this.SetShown("BgImage", !onPopUp);
		this.SetShown("BgImageBig", onPopUp);
		if (onPopUp && Node.Get<Image>("BgImageBig") is { } background)
		{
			var type = SkillManager.Instance.GetSkillById((int)skill.SkillId)?.SkillType ?? data.TurnType;
			var spriteName = type switch
				{ SkillType.CommonSkill => "block_currency", SkillType.ShootSkill => "block_jingong", _ => "block_Defense" };
			background.Sprite = ResourceManager.Instance.Load<Sprite>("UI/Abilities/" + spriteName);
			this.SetText("TypeText", SkillManager.Instance.getTurnTypeStr(type));
		}

		this.SetShown("LockImage", locked);
		this.SetShown("MaskImage", locked && !onPopUp);
		this.SetShown("MaskImageBig", locked && onPopUp);
		this.SetText("DescText1", TextManager.Instance[Texts.UnlocksAt], locked && !onPopUp);
		this.SetText("DescText2", StadiumManager.Instance.getStadiumNameByLevel(data.StadiumLv), locked && !onPopUp);
		this.SetShown("TipImage", !locked && !onPopUp && isNewed);
		this.SetShown("SelectImage", !locked && !onPopUp && SkillManager.Instance.OnGroove(skill.SkillId, grooveType) != SkillManager.grooveNoSkill);

		var level = skillInfo?.SkillLevel ?? 1;
		var canUpgrade = !onPopUp && CanUpgrade(skill, skillInfo);
		this.SetShown("CanUpImage", canUpgrade);
		this.SetShown("LvImage", !locked && skillInfo != null && (onPopUp || ownedCount > 0) && !canUpgrade);
		this.SetText("UpLevelText", level.ToString(CultureInfo.InvariantCulture));
		this.SetText("LvText", level >= data.MaxLevel ? TextManager.Instance[Texts.MaxShort] : level.ToString(CultureInfo.InvariantCulture));
		ShowPrice(data, !locked && !onPopUp && ownedCount == 0);
		countText.Node.Active = !locked && ownedCount > 0;
		countText.Value = "x" + ownedCount;
		countText.Outline = canUpgrade ? _upgradeOutlineColor : _defaultOutlineColor;
	}

	/// <summary>Shows the price of a skill that is available but that the player doesn't own.</summary>
	void ShowPrice(SkillData data, bool shown)
	{
		this.SetShown("PriceImage", shown);
		if (!shown || Node.Get<Image>("PriceIcon") is not { } icon)
			return;
		icon.Sprite = ResourceManager.Instance.Load<Sprite>(data.PriceDiamond != 0 ? "UI/Common/diamond" : "UI/Common/coin");
		this.SetText("PriceText", GetValueHelper.Instance.GetValue(data.PriceDiamond != 0 ? data.PriceDiamond : data.PriceCoin));
	}

	/// <summary>Returns the price and the values of a skill's next level, or null at the highest level.</summary>
	public static SkillEnhancement? Next(Zt4Proto.Skill skill, int level)
	{
		if (level >= skill.SkillData.MaxLevel)
			return null;
		for (var i = 0; i < skill.Enhancements.Count - 1; i++)
			if (skill.Enhancements[i].SkillLevel == level)
				return skill.Enhancements[i + 1];
		return null;
	}

	public static bool CanPay(SkillEnhancement level) => DataCenter.Instance.MyPlayerMsg?.BasicData is { } me
		&& (level.GemCost > 0 ? me.Diamond >= level.GemCost : me.CoinCount >= level.CoinCost);

	/// <summary>Whether the player owns the skill, has unlocked its next level and can afford it.</summary>
	public static bool CanUpgrade(Zt4Proto.Skill skill, SkillInfo? info) =>
		info is { OwnedCount: > 0 } && Next(skill, info.SkillLevel) is { } next
			&& DataCenter.Instance.UnlockedMaxStaNum >= next.UnlockLevel && CanPay(next);

	public bool CanUpgradeNow => skill != null && CanUpgrade(skill, skillInfo);

	public void Refresh()
	{
		if (skill != null)
			SetParams(skill, onPoint, grooveType, false);
	}

	public void PlayShakeAnim()
	{
		SkillLook.Pop(Node.FindChildRecursive("SkillIcon"));
		SkillLook.Pop(Node.FindChildRecursive("Disc"));
	}

	void OnPoint()
	{
		if (skill == null)
			return;
		onPoint?.Invoke(skill);
		if (!isNewed)
			return;
		Tips.Instance.LookedSkill(skill.SkillId);
		isNewed = false;
		this.SetShown("TipImage", false);
	}

	/// <summary>Shows above the skill's icon what the new level has improved.</summary>
	public void Upgrade()
	{
		const float UpgradeTime = 2, StartY = -60, RiseDistance = 210;
		PlayShakeAnim();
		if (Node.Get<Text>("UpgradeText") is not { } text)
			return;
		var level = skill?.Enhancements.FirstOrDefault(e => e.SkillLevel == skillInfo?.SkillLevel);
		text.Value = level == null ? "" : SkillLook.Bonus(skill!.SkillData, level.UpgradeValue);
		text.Node.Active = true;
		Tween.Run(UpgradeTime, t =>
		{
			text.Node.Rect!.AnchoredPosition = new(0, StartY + RiseDistance * t);
			text.Alpha = Math.Min(1, 3 * (1 - t));
		}, text.Node).With(Ease.Linear);
	}
}
