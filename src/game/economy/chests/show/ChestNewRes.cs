using System.Numerics;
using Engine;
using static Zt4Proto.ECSIndexes.Types;
using static ZT4.Client.OpenChestShow;

namespace ZT4.Client;

/// <summary>The chest's cards have completed something: here it is, and the player may put it on at once.</summary>
public sealed class ChestNewRes : Component
{
	const float PopTime = 0.5f, GuideDelay = 1.5f;

	/// <summary>How far the two keys stand from the middle.</summary>
	const float ButtonOffset = 255;

	static EquipManager Items => EquipManager.Instance;

	/// <param name="onComplete">runs when the player has left; true when he wants to wear it</param>
	public void Show(ChestReward reward, Action<bool> onComplete)
	{
		SoundsManger.Instance.Play(SoundID.NewEquipment);
		Node.Active = true;
		Node.ToFront();
		var card = Node.GetBelow<ChestCard>()!;
		card.Show(reward.Look, "");
		var gain = AttributeGain(reward);
		this.SetText("DescText", reward.Kind.Split('\n')[0]);
		// A gain alone would look like the thing's own strength.
		this.SetText("GainText", $"{TextManager.Instance["TXT_Attributes"]} {FormatTotal(gain)}", gain != 0);
		this.SetText("CompletedText", TextManager.Instance[Texts.NowYours]);
		card.Node.LocalScale = Vector3.Zero;
		Tween.Scale(card.Node, Vector3.One, PopTime).With(Ease.Spring);

		var leave = Get<Button>()!;
		leave.Interactable = false;
		Tween.Run(PopTime, static _ => { }, Node).OnDone(() => leave.Interactable = true);
		var wear = EquipAction(reward);
		// A hasty tap beside the key must not lose what he could put on nowhere else.
		leave.SetClick(CanOnlyEquipHere(reward) ? PutOn : () => Leave(false));
		var button = this.SetButton("ImmediatelyEquipButton", TextManager.Instance["TXT_PutOn"], PutOn)!;
		button.Node.Active = wear != null;
		// The golden key is the one to press, and nobody should make himself weaker with it.
		var weaker = gain < 0;
		button.Paint(weaker ? "blue" : "gold");
		button.Node.Rect!.AnchoredPosition = button.Node.Rect.AnchoredPosition with { X = weaker ? -ButtonOffset : 0 };
		this.SetButton("OKButton", null, () => Leave(false))!.Node.Active = weaker;
		if (!weaker)
			Guide(button.Node);

		void PutOn()
		{
			wear?.Invoke();
			Leave(true);
		}

		void Leave(bool putOn)
		{
			Node.Active = false;
			onComplete(putOn);
		}
	}

	/// <summary>How much stronger or weaker he plays with it on.</summary>
	internal static float AttributeGain(ChestReward reward)
	{
		if (reward.Type != ContentType.Equipment)
			return 0;
		// They are reckoned only when somebody asks.
		Items.FinalAttributes();
		return Items.GetAfterReplacedEquipAttr(reward.Id).GetAverageValue() - Items.finalAttr.GetAverageValue();
	}

	/// <summary>While the wardrobe is locked, better boots that he does not put on here stay unworn.</summary>
	internal static bool CanOnlyEquipHere(ChestReward reward) => PlayerShowView.EquipmentLocked && AttributeGain(reward) > 0;

	/// <summary>Only equipment makes a difference to what comes after it.</summary>
	internal static bool IsEquipped(ChestReward reward) => reward.Type != ContentType.Equipment || Items.GetEquipment(reward.Id)?.isEquiping != false;

	/// <summary>Of each kind among the gifts the best, if the player owns it and plays better with it on.</summary>
	internal static IEnumerable<ChestReward> FindUpgrades(IEnumerable<VC_GiftItem> gifts) => gifts
		.Where(static g => ECSIndexHelper.Instance.GetSecondIndexInfo((uint)g.id)?.IndexType == IndexType.Equipment)
		.Select(static g => new ChestReward(ContentType.Equipment, (uint)ECSIndexHelper.Instance.GetSecondIndex((uint)g.id), g.number))
		.Where(static r => Items.GetEquipment(r.Id)?.alreadyHave == true && AttributeGain(r) > 0)
		.GroupBy(static r => Items.GetEquipment(r.Id)!.part, static (_, same) => same.MaxBy(AttributeGain)!);

	/// <summary>Better boots that lie unworn go before new ones. What else the chest holds has its own turn.</summary>
	internal static ChestReward FindStrongest(ChestReward reward, List<ChestReward> chest)
	{
		if (reward.Type != ContentType.Equipment || Items.GetEquipment(reward.Id) is not { } item)
			return reward;
		var best = Items.equipments
			.Where(e => e == item || e.alreadyHave && e.part == item.part && !chest.Exists(r => r.Type == ContentType.Equipment && r.Id == e.id))
			.MaxBy(e => (Items.GetAfterReplacedEquipAttr(e.id).GetAverageValue(), e == item))!;
		return best.isEquiping ? reward : reward with { Id = best.id };
	}

	/// <summary>What he would have with it on, as the wardrobe writes it, and how much of it is new.</summary>
	static string FormatTotal(float gain) => string.Create(TextManager.Instance.Numbers,
		$"{Items.finalAttr.GetAverageValue() + ActivityManager.Instance.AttributesBonus + gain:0.0}  <color=#{(gain > 0 ? "7CF05A" : "FF7A6B")}>{gain:+0.0;-0.0}</color>");

	static Action? EquipAction(ChestReward reward) => reward.Type switch
	{
		ContentType.Equipment => () => Items.ReplaceEquip(reward.Id, 0),
		ContentType.BaseAppearance => () => Items.ReplaceBaseAppearance(reward.Id),
		ContentType.CostumePart => () => Items.ReplaceCostumePart(reward.Id, false),
		ContentType.Jersey when Items.GetJerseyRecord(reward.Id) is { } jersey => () => Items.ReplaceJersey(jersey),
		_ => null,
	};

	/// <summary>A finger shows how the first new thing is put on. Words would cover it.</summary>
	void Guide(Node wear)
	{
		if (Archive.GetGuidLevel() is not (GuidLevel.SelectTourMatch or GuidLevel.FirsMatch) || Archive.GetHaveGuideChest())
			return;
		Archive.SetHaveGuideChest();
		Timer.Register(GuideDelay, () => Lesson.Hint(wear, direction: FingerGuide.MyDirection.down), autoDestroyOwner: this);
	}
}
