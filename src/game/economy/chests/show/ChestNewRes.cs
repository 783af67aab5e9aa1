using System.Numerics;
using Engine;
using static Zt4Proto.ECSIndexes.Types;
using static ZT4.Client.OpenChestShow;

namespace ZT4.Client;

/// <summary>Lets the player equip a new item from a chest.</summary>
public sealed class ChestNewRes : Component
{
	const float PopTime = 0.5f, GuideDelay = 1.5f;

	const float ButtonOffset = 255;

	static EquipManager Items => EquipManager.Instance;

	public void Show(ChestReward reward, Action<bool> onComplete)
	{
		SoundsManger.Instance.Play(SoundID.NewEquipment);
		Node.Active = true;
		Node.ToFront();
		var card = Node.GetBelow<ChestCard>()!;
		card.Show(reward.Look, "");
		var gain = AttributeGain(reward);
		this.SetText("DescText", reward.Description.Split('\n')[0]);
		// Only show the average of the player's attributes if the new item would change it.
		this.SetText("GainText", $"{TextManager.Instance["TXT_Attributes"]} {FormatTotal(gain)}", gain != 0);
		this.SetText("CompletedText", TextManager.Instance[Texts.NowYours]);
		card.Node.LocalScale = Vector3.Zero;
		Tween.Scale(card.Node, Vector3.One, PopTime).With(Ease.Spring);

		var backgroundButton = Get<Button>()!;
		backgroundButton.Interactable = false;
		Tween.Run(PopTime, static _ => { }, Node).OnDone(() => backgroundButton.Interactable = true);
		var equip = EquipAction(reward);
		// Beginners can't change their equipment in the wardrobe yet, so this window is their only chance to put on a better item.
		// Therefore, any click in the window puts it on.
		backgroundButton.SetClick(CanOnlyEquipHere(reward) ? PutOn : () => Leave(false));
		var button = this.SetButton("ImmediatelyEquipButton", TextManager.Instance["TXT_PutOn"], PutOn)!;
		button.Node.Active = equip != null;
		// If the new item would make the player weaker, use a blue button, because players expect the gold button to be the best choice.
		var isWeaker = gain < 0;
		button.SetStyle(isWeaker ? "blue" : "gold");
		button.Node.Rect!.AnchoredPosition = button.Node.Rect.AnchoredPosition with { X = isWeaker ? -ButtonOffset : 0 };
		this.SetButton("OKButton", null, () => Leave(false))!.Node.Active = isWeaker;
		if (!isWeaker)
			Guide(button.Node);

		void PutOn()
		{
			equip?.Invoke();
			Leave(true);
		}

		void Leave(bool putOn)
		{
			Node.Active = false;
			onComplete(putOn);
		}
	}

	/// <summary>Returns how much the average of the player's attributes would change if they equipped the new item.</summary>
	internal static float AttributeGain(ChestReward reward)
	{
		if (reward.Type != ContentType.Equipment)
			return 0;
		// Recalculate the player's current attributes, because their clothes or equipment may have changed.
		Items.FinalAttributes();
		return Items.GetAfterReplacedEquipAttr(reward.Id).GetAverageValue() - Items.finalAttr.GetAverageValue();
	}

	/// <summary>
	/// Returns whether the player is a beginner and the new item improves their attributes. Beginners can only put on new items in this
	/// window, because they can't change their equipment in the wardrobe yet.
	/// </summary>
	internal static bool CanOnlyEquipHere(ChestReward reward) => PlayerShowView.EquipmentLocked && AttributeGain(reward) > 0;

	/// <summary>
	/// Returns whether the player is already wearing the item from the chest. Always true for items that don't count as equipment, such as
	/// jerseys.
	/// </summary>
	internal static bool IsEquipped(ChestReward reward) => reward.Type != ContentType.Equipment || Items.GetEquipment(reward.Id)?.isEquiping != false;

	/// <summary>Returns new items that are better than what the player wears: for each part of the body, only the best one.</summary>
	internal static IEnumerable<ChestReward> FindUpgrades(IEnumerable<VC_GiftItem> gifts) => gifts
		.Where(static g => ECSIndexHelper.Instance.GetSecondIndexInfo((uint)g.id)?.IndexType == IndexType.Equipment)
		.Select(static g => new ChestReward(ContentType.Equipment, (uint)ECSIndexHelper.Instance.GetSecondIndex((uint)g.id), g.number))
		.Where(static r => Items.GetEquipment(r.Id)?.alreadyHave == true && AttributeGain(r) > 0)
		.GroupBy(static r => Items.GetEquipment(r.Id)!.part, static (_, samePart) => samePart.MaxBy(AttributeGain)!);

	/// <summary>
	/// Returns the item that the player is asked to put on after opening a chest. This is usually the new item. If the player's strongest
	/// item for the same body part is an older one that they aren't wearing, returns the older one.
	/// </summary>
	internal static ChestReward FindStrongest(ChestReward reward, List<ChestReward> chest)
	{
		if (reward.Type != ContentType.Equipment || Items.GetEquipment(reward.Id) is not { } item)
			return reward;
		var best = Items.equipments
			.Where(e => e == item || e.alreadyHave && e.part == item.part && !chest.Exists(r => r.Type == ContentType.Equipment && r.Id == e.id))
			.MaxBy(e => (Items.GetAfterReplacedEquipAttr(e.id).GetAverageValue(), e == item))!;
		return best.isEquiping ? reward : reward with { Id = best.id };
	}

	/// <summary>Formats the average of the player's attributes with the new item, and the difference from the current average.</summary>
	static string FormatTotal(float gain)
	{
		var total = Items.finalAttr.GetAverageValue() + ActivityManager.Instance.AttributesBonus + gain;
		return string.Create(TextManager.Instance.Numbers, $"{total:0.0}  <color=#{(gain > 0 ? "7CF05A" : "FF7A6B")}>{gain:+0.0;-0.0}</color>");
	}

	static Action? EquipAction(ChestReward reward) => reward.Type switch
	{
		ContentType.Equipment => () => Items.ReplaceEquip(reward.Id, 0),
		ContentType.BaseAppearance => () => Items.ReplaceBaseAppearance(reward.Id),
		ContentType.CostumePart => () => Items.ReplaceCostumePart(reward.Id, false),
		ContentType.Jersey when Items.GetJerseyRecord(reward.Id) is { } jersey => () => Items.ReplaceJersey(jersey),
		_ => null,
	};

	/// <summary>During the tutorial, points at the button that equips the player's first item.</summary>
	void Guide(Node equipButton)
	{
		if (Archive.GetGuidLevel() is not (GuidLevel.SelectTourMatch or GuidLevel.FirsMatch) || Archive.GetHaveGuideChest())
			return;
		Archive.SetHaveGuideChest();
		Timer.Register(GuideDelay, () => Tutorial.Hint(equipButton, direction: FingerGuide.MyDirection.down), autoDestroyOwner: this);
	}
}
