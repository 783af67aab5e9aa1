using System.Collections;
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Celebrates a win in the last career level with a cup and fireworks.</summary>
public sealed class Win_CareerWon : UIWindowBase
{
	const float BetweenFireworks = 0.5f;

	/// <summary>The area where the fireworks appear, in metres from the player's feet.</summary>
	const float MaxSideDistance = 1.8f, MinHeight = 1.5f, MaxHeight = 2.3f;

	Action? onClosed;

	/// <summary>The page behind the window. It's hidden, because the window has no background.</summary>
	CanvasGroup? coveredView;

	/// <summary>Don't show the usual dark background of windows, because it would cover the player's character.</summary>
	public override bool EnabledBlock => false;

	public static void Open(Action onClosed) => ViewManager.Instance.OpenWindow(WindowID.Win_CareerWon, [onClosed], closeOther: true);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		onClosed = paras.Get<Action>(0);
		coveredView = ViewManager.Instance.GetCurrentView?.GetOrAdd<CanvasGroup>();
		SetCoveredViewShown(false);
		this.SetButton("ContinueButton", null, CloseWindow);
		GW_PveBoard.Shown?.Node.Active = false;
		PVEServer.Instance.LeaveLevel();
		PVEServer.ShowOpponent(false);
		SoundsManger.Instance.Play(SoundID.GameWin);
		WindowStartCourtine(Cheer());
		WindowStartCourtine(Fireworks());
	}

	void SetCoveredViewShown(bool shown)
	{
		if (coveredView.Live() is { } view)
			(view.Alpha, view.BlocksRaycasts) = (shown ? 1 : 0, shown);
	}

	static IEnumerator Cheer()
	{
		// Wait two frames, until the menu page behind this window has moved the player's character to the right position.
		yield return null;
		yield return null;
		if (Player.GetMyPlayer() is not { } me)
			yield break;
		me.CrossFaceClip(AnimationId.PlayerGameWin01, 0.12f);
		yield return Wait.Seconds(AnimationManager.Instance.GetClipLength(me.Animator, AnimationId.PlayerGameWin01));
		me.CrossFaceClip(AnimationId.PlayerGameWinLoop, 0.12f);
	}

	static IEnumerator Fireworks()
	{
		while (true)
		{
			yield return Wait.Seconds(BetweenFireworks);
			if (MenuPlayer.Anchor is { } anchor)
				Effects.Instance.Play(EffectID.Fireworks, anchor.Position
					+ Vector3.Transform(new(RandomBetween(-MaxSideDistance, MaxSideDistance), RandomBetween(MinHeight, MaxHeight), -1),
						anchor.Rotation));
		}

		static float RandomBetween(float min, float max) => min + Chance.Visual.NextSingle() * (max - min);
	}

	public override void OnClose()
	{
		base.OnClose();
		SetCoveredViewShown(true);
		onClosed?.Invoke();
	}
}
