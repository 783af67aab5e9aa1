using System.Collections;
using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A notification that another player has accepted the local player's challenge to a match.</summary>
public sealed class FightToast : Component
{
	const float SlideInTime = 1, AnswerTime = 20;

	/// <summary>How long the player has to start the match after another player has accepted their challenge, in seconds.</summary>
	public const float MaxDuration = SlideInTime + AnswerTime;

	InviteFightMsg? invite;
	bool isUnfocused;

	/// <summary>The visible notification that another player has accepted a challenge, or null.</summary>
	internal static FightToast? Current { get => field.Live(); private set; }

	/// <summary>Removes the notification about this challenge, for example because the other player has left.</summary>
	public static void Withdraw(InviteFightMsg invite)
	{
		if (Current is { } toast && toast.invite?.MessageId == invite.MessageId)
			toast.Node.Destroy();
	}

	public static void ShowFightToast(InviteFightMsg invite)
	{
		if (Canvas.Main is { } canvas && Assets.Spawn("GamePlay/FightToast", canvas.Node)?.Get<FightToast>() is { } toast)
			toast.Show(invite);
	}

	void Show(InviteFightMsg challenge)
	{
		(invite, Current) = (challenge, this);
		// Play a sound, because the player may not be looking at the screen.
		SoundsManger.Instance.Play(SoundID.Matched, false, false);
		this.SetButton("StartMatch", null, () => Answer(InviteFightPhase.InviterConfirmed));
		this.SetButton("giveUp", null, () => Answer(InviteFightPhase.InviterGiveUp));
		HeadSculptureUtility.UpdateHeadSculpture(Node.Get<RawImage>("headimage")!,
			challenge.InviterHeadIcon, challenge.ResponseUserId, challenge.ChallengeAppearances);
		var fans = GetValueHelper.Instance.GetValue((int)challenge.ResponerFans);
		this.SetText("toastText", TextManager.Instance.Fill(Texts.ChallengeAccepted, challenge.ResponerName, fans));
		var panel = Node.FindChildRecursive("Panel")!;
		var endPosition = panel.LocalPosition;
		panel.LocalPosition = endPosition with { Y = endPosition.Y + panel.Rect!.Height * 1.5f };
		Tween.Move(panel, endPosition, SlideInTime).OnDone(() => StartRoutine(CountDown(Node.Get<Image>("Fill")!)));
	}

	/// <summary>Shows how long the player can still start the match, and cancels the match when the time is up.</summary>
	IEnumerator CountDown(Image fill)
	{
		for (var secondsLeft = AnswerTime; secondsLeft > 0; secondsLeft -= isUnfocused ? 0 : Clock.Delta)
		{
			fill.FillAmount = secondsLeft / AnswerTime;
			this.ReplaceText("Left", MathF.Ceiling(secondsLeft).ToString(CultureInfo.InvariantCulture));
			yield return null;
		}
		Answer(InviteFightPhase.InviterGiveUp);
	}

	protected override void OnFocus(bool focused) => isUnfocused = !focused;

	/// <summary>
	/// Keeps this notification about an accepted challenge in front of all windows. If the player starts the career instead of the match,
	/// cancels the match.
	/// </summary>
	protected override void OnLateUpdate()
	{
		if (Game.Instance.GameType == GAME_TYPE.GAME_PVE)
			Answer(InviteFightPhase.InviterGiveUp);
		else
			Node.ToFront();
	}

	void Answer(InviteFightPhase phase)
	{
		if (invite == null)
			return;
		ChatManager.Answer(invite, phase);
		invite = null;
		Node.Destroy();
	}
}
