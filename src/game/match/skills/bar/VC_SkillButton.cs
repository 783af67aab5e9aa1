using System.Collections;
using System.Globalization;
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// A button that uses a skill in the match. If the player doesn't own any copies of the skill, the button shows the price of a bundle, and
/// a click buys the bundle and uses the skill.
/// </summary>
public sealed class VC_SkillButton : Component
{
	const int LacksCoins = 2, LacksDiamonds = 1;

	Func<uint, int, bool>? action;
	Action<int, Vector3>? notEnoughAction;
	int groovePos = -1, reason;
	bool isUsable;

	public Colour notEnoughCdcColor { get; set; } = Colour.Parse("#FF8B76");

	public Colour enoughCdColor { get; set; } = Colour.White;

	public uint SkillId { get; private set; }

	Button SkillButton => Node.Get<Button>("SkillButton")!;

	protected override void OnCreated() => SkillButton.SetClick(OnTap);

	/// <summary>Whether the skill has no effect in this type of match.</summary>
	public bool isDisable() => Game.Instance.GameType == GAME_TYPE.GAME_PVE && SkillId == (int)SkillName.IgnoreWindBall;

	/// <summary>Shows a skill on this button.</summary>
	/// <param name="action">The callback that uses the skill and returns whether this was possible</param>
	/// <param name="isUsed">Whether the player has already used the skill, so that its button isn't highlighted again</param>
	/// <param name="notEnoughAction">
	/// The callback that shows a hint if the player can't afford the skill. It receives the missing currency and the button's position
	/// </param>
	public void SetParams(uint skillId, int groovePos, Func<uint, int, bool>? action, bool isUsed, Action<int, Vector3>? notEnoughAction)
	{
		if (skillId == 0)
			return;
		(SkillId, this.action, this.groovePos, this.notEnoughAction) = (skillId, action, groovePos, notEnoughAction);
		this.SetShown("DisableImage", isDisable());
		ShowOwned();
		SetUsable(!isDisable() && reason < 0);
		if (isDisable() || isUsed)
			return;
		Highlight();
		if (Archive.GetGuidLevel() == GuidLevel.UsingSkill && SkillManager.Instance.GetSkillInfo(skillId) is { OwnedCount: > 0 })
			StartRoutine(UseSkillGuide());
	}

	/// <summary>
	/// Shows how many copies of this skill the player owns. If there are none left, shows the price of a bundle of copies instead.
	/// </summary>
	public void ShowOwned()
	{
		reason = -1;
		var ownedCount = SkillManager.Instance.GetSkillInfo(SkillId)?.OwnedCount ?? 0;
		this.SetShown("BuyBgImage", ownedCount == 0);
		this.SetText("SkillCountText", "x" + ownedCount, ownedCount != 0);
		if (ownedCount != 0 || SkillManager.Instance.GetServerSkill(SkillId)?.SkillData is not { } data)
			return;

		var inCoins = data.PriceDiamond < 1;
		var price = inCoins ? data.PriceCoin : data.PriceDiamond;
		if (!SkillManager.Instance.CanBuyItem(SkillId))
			reason = inCoins ? LacksCoins : LacksDiamonds;
		this.SetSprite("BuyBgImage", reason < 0 ? "UI/kit/button-green-s" : "UI/kit/button-off-s");
		this.SetText("ShopCountText", "+" + data.Bundle);
		this.SetText("CostText", price.ToString(CultureInfo.InvariantCulture));
		if (Node.Get<Text>("CostText") is { } cost)
			cost.Colour = reason < 0 ? enoughCdColor : notEnoughCdcColor;
		if (Node.Get<Image>("CostImage") is { } currencyIcon)
		{
			currencyIcon.Sprite = ResourceManager.Instance.Load<Sprite>(inCoins ? "UI/Common/coin" : "UI/Common/diamond");
			currencyIcon.Node.Rect!.AnchoredPosition = currencyIcon.Node.Rect.AnchoredPosition with { X = -13 * Tool.GetNumLength(price) };
		}
	}

	/// <summary>Enables or disables the skill button. The button is grey while the player can't use the skill.</summary>
	public void SetUsable(bool isUsable)
	{
		this.isUsable = isUsable;
		if (SkillManager.Instance.GetServerSkill(SkillId)?.SkillData is { } skill)
			SkillLook.Show(Node, skill, isUsable);
		// If the player can't afford the skill, they can still click the button to see which currency they lack.
		SkillButton.Interactable = isUsable || reason >= 0;
	}

	void OnTap()
	{
		EventLog.LogEvent("powerups_consume", "SkillId", SkillId);
		// Check again whether the player can afford the skill, because their coins may have changed since the last check.
		ShowOwned();
		if (!isUsable || reason >= 0)
		{
			notEnoughAction?.Invoke(reason, Node.Position);
			return;
		}
		EndGuide();
		if (action?.Invoke(SkillId, groovePos) == true)
			SetUsable(false);
	}

	/// <summary>Updates the skill button after the skill has started.</summary>
	public void UseSkill()
	{
		SetParams(SkillId, groovePos, action, true, null);
		SoundsManger.Instance.Play(SoundID.UseAbility);
		reason = -1;
		SetUsable(false);
	}

	/// <summary>Draws attention to the skill button, because the skill can be used now.</summary>
	void Highlight()
	{
		SkillLook.Pop(Node.FindChildRecursive("SkillButton"));
		if (Node.Get<Image>("AbilityEnabled") is not { } ring)
			return;
		ring.Node.Active = true;
		Tween.Value(0, 1, 0.8f, t =>
		{
			ring.Node.LocalScale = new(0.4f + 1.2f * t, 0.4f + 1.2f * t, 1);
			ring.Alpha = 1 - t;
		}, ring.Node).OnDone(() => ring.Node.Active = false);
	}

	public IEnumerator UseSkillGuide()
	{
		yield return null;
		Tutorial.Hint(SkillButton.Node);
	}

	internal static void EndGuide()
	{
		if (Archive.GetGuidLevel() == GuidLevel.UsingSkill)
			FingerGuide.CloseBlock();
	}

	protected override void OnDestroyed() => EndGuide();
}
