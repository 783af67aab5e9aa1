using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>An item of equipment in the wardrobe's list.</summary>
public sealed class VC_EquipIcon : VC_BaseEquip
{
	const float PulseTime = 1;

	bool isNew, hasClickAction;
	Tween? pulse;

	public override void SetParams(uint id, Equipment? equipment)
	{
		if (!Bind(id, equipment))
			return;
		if (!hasClickAction)
			Get<Button>()?.SetClick(Open);
		hasClickAction = true;
		// Label an item as new only the first time that this list shows it.
		isNew = Tips.Instance.HaveNewEquip(id);
		if (isNew)
			Tips.Instance.ClickedEquip(id);
		this.SetShown("NewImage", isNew && !equip.isEquiping);
		ShowItem();
		ShowAds();
	}

	protected override void ShowOwned()
	{
		var (cost, basic) = (equip.GetUpCardCost(), equip.maxRank < 2);
		if (basic || equip.IsMaxRank)
		{
			this.SetShown("EquipRankText", false);
			this.SetText("AppendText", basic ? "" : Equipment.maxRankText);
		}
		else
			ShowCards(equip.fragmentCount, cost);
		this.SetShown("CanUpgrageImage", equip.canUpgrade);
		this.SetShown("IsEquipingImage", equip.isEquiping);
	}

	void ShowAds()
	{
		pulse?.Kill();
		if (Node.Get<Image>("AdsImage") is not { } icon)
			return;
		icon.Node.Active = EquipPartButton.OfferedItem == equip;
		if (icon.Node.Active)
			pulse = Tween.Value(1, 0, PulseTime, a => icon.Alpha = a, icon.Node).Loop();
	}

	void Open()
	{
		if (isNew)
		{
			Tips.Instance.ClickedEquip(id);
			this.SetShown("NewImage", false);
		}
		EquipShowWindow.Open(id);
	}

	public override void ReceiveMsg(IMessage message)
	{
		if (message.OpCode() == OPCODE_GAME.MsgEquipReplace)
			Replace((uint)((ClientInnerMsg)message).Get<int>(nameof(EquipInnerMsg.SourceId)));
	}

	/// <summary>Shows whether the player wears the item. If so, also highlights it on the player's character.</summary>
	public void Replace(uint id)
	{
		if (!Bind(id, null))
			return;
		this.SetShown("IsEquipingImage", equip.isEquiping);
		if (equip.isEquiping)
			EntityGenerator.Instance.MyPlayerShowFlowLight(equip.part);
	}
}
