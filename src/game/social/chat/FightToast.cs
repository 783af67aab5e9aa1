using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Somebody takes up the player's challenge: he starts the match, or sends him away. Who does neither in time gives up.</summary>
public sealed class FightToast : Component
{
	const float SlideIn = 1, Patience = 10;

	InviteFightMsg? invite;

	public static void ShowFightToast(InviteFightMsg invite)
	{
		if (Canvas.Main is { } canvas && Assets.Spawn("GamePlay/FightToast", canvas.Node)?.Get<FightToast>() is { } toast)
			toast.Show(invite);
	}

	void Show(InviteFightMsg question)
	{
		invite = question;
		this.SetButton("StartMatch", null, () => Answer(InviteFightPhase.InviterConfirmed));
		this.SetButton("giveUp", null, () => Answer(InviteFightPhase.InviterGiveUp));
		HeadSculptureUtility.UpdateHeadSculpture(Node.Get<RawImage>("headimage")!, question.InviterHeadIcon, question.ResponseUserId, question.ChallengeAppearances);
		this.SetText("toastText", string.Format(CultureInfo.InvariantCulture, TextManager.Instance["TXT_00513"], question.ResponerName, GetValueHelper.Instance.GetValue((int)question.ResponerFans)));
		var (panel, fill) = (Node.Find("Panel")!, Node.Get<Image>("Fill")!);
		var rest = panel.LocalPosition;
		panel.LocalPosition = rest with { Y = rest.Y + panel.Rect!.Height * 1.5f };
		Tween.Move(panel, rest, SlideIn);
		Tween.Value(1, 0, Patience, left =>
		{
			fill.FillAmount = left;
			this.Write("Left", MathF.Ceiling(left * Patience).ToString(CultureInfo.InvariantCulture));
		}, Node).With(Ease.Linear).After(SlideIn).OnDone(() => Answer(InviteFightPhase.InviterGiveUp));
	}

	/// <summary>Whatever opens meanwhile: the opponent waits.</summary>
	protected override void OnLateUpdate() => Node.ToFront();

	void Answer(InviteFightPhase phase)
	{
		if (invite == null)
			return;
		ChatManager.Answer(invite, phase);
		invite = null;
		Node.Destroy();
	}
}
