using System.Globalization;
using System.Numerics;
using Engine;
using static ZT4.Client.OpenChestShow;

namespace ZT4.Client;

/// <summary>The chest's cards have completed something: here it is, and the player may put it on at once.</summary>
public sealed class ChestNewRes : Component
{
	const float PopTime = 0.5f, GuideDelay = 1.5f;

	static EquipManager Items => EquipManager.Instance;

	/// <param name="onComplete">runs when the player has left</param>
	public void Show(ChestReward reward, Action onComplete)
	{
		SoundsManger.Instance.Play(SoundID.NewEquipment);
		Node.Active = true;
		Node.ToFront();
		var card = Node.GetBelow<ChestCard>()!;
		card.Show(reward.Look, "");
		this.SetText("DescText", reward.Kind.Split('\n')[0] + Gain(reward));
		this.SetText("CompletedText", TextManager.Instance["TXT_00611"]);
		card.Node.LocalScale = Vector3.Zero;
		Tween.Scale(card.Node, Vector3.One, PopTime).With(Ease.Spring);

		var leave = Get<Button>()!;
		leave.Interactable = false;
		leave.SetClick(Leave);
		Tween.Run(PopTime, static _ => { }, Node).OnDone(() => leave.Interactable = true);
		var wear = Wear(reward);
		var button = this.SetButton("ImmediatelyEquipButton", TextManager.Instance["TXT_PutOn"], () =>
		{
			wear?.Invoke();
			Leave();
		})!;
		button.Node.Active = wear != null;
		Guide(button.Node);

		void Leave()
		{
			Node.Active = false;
			onComplete();
		}
	}

	/// <summary>How much stronger or weaker he plays with it on.</summary>
	static string Gain(ChestReward reward)
	{
		if (reward.Type != ContentType.Equipment)
			return "";
		var change = Items.GetAfterReplacedEquipAttr(reward.Id).GetAverageValue() - Items.finalAttr.GetAverageValue();
		return change == 0 ? "" : $"  <color=#{(change > 0 ? "7CF05A" : "FF7A6B")}>{change.ToString("+0.0;-0.0", CultureInfo.InvariantCulture)}</color>";
	}

	static Action? Wear(ChestReward reward) => reward.Type switch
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
		Timer.Register(GuideDelay, () => Lesson.Hint(wear), autoDestroyOwner: this);
	}
}
