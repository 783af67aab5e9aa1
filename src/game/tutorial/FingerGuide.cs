using System.Collections;
using System.Numerics;
using Engine;
using ZT4.UI;

namespace ZT4.Client;

/// <summary>
/// A finger that points at the next button to press. A blocking finger darkens the screen and only allows clicks on its target.
/// </summary>
public sealed class FingerGuide : UIWindowBase, IHitFilter
{
	public enum MyDirection
	{
		up,
		down,
		left,
		right,
		rightFinger,
		leftFinger,
	}

	/// <summary>How long the tutorial's pointing finger takes to move to the target, in seconds.</summary>
	const float MoveTime = 1;

	/// <summary>How long the pointing finger rests at the target before its movement is repeated, in seconds.</summary>
	const float RestTime = 0.6f;

	/// <summary>How long the bright area takes to shrink to its final size around the target, in seconds.</summary>
	const float CloseInTime = 0.4f;

	/// <summary>The initial size of the bright area around the target, relative to its final size.</summary>
	const float InitialHoleScale = 8;

	/// <summary>
	/// The horizontal position of the "Skip" button in the hub, in canvas units. At its usual position, it would cover the player's coins.
	/// </summary>
	const float HubSkipPosition = -105;

	/// <summary>The distance between the fingertip and the wrist, in world coordinates.</summary>
	const float HandLength = 1.2f;

	/// <param name="StopOffset">Where the finger stops, relative to the target's centre, in world coordinates</param>
	/// <param name="StartOffset">Where the finger starts, relative to the point where it stops</param>
	/// <param name="ShowsRing">Whether a ring appears under the fingertip when it stops</param>
	/// <param name="VerticalShift">
	/// How far the finger is moved up or down to keep the target's label visible, as a share of the target's height
	/// </param>
	sealed record Move(string Finger, Vector2 StopOffset, Vector2 StartOffset, bool ShowsRing, float VerticalShift = 0);

	static readonly Dictionary<MyDirection, Move> moves = new()
	{
		[MyDirection.up] = new("UpFinger", default, new(0, 0.61f), true, 0.3f),
		[MyDirection.down] = new("DownFinger", default, new(0, -0.61f), true, -0.3f),
		[MyDirection.left] = new("DownFinger", default, new(-4, 0), false),
		[MyDirection.right] = new("DownFinger", default, new(4, 0), true),
		[MyDirection.rightFinger] = new("RightFinger", new(2.3f, -0.4f), new(0.61f, -0.61f), false),
		[MyDirection.leftFinger] = new("LeftFinger", new(-0.5f, -0.3f), new(-0.31f, -0.3f), true),
	};

	UIRect _targetRectTransform = null!;
	GuideBlockImage _guideBlockImage = null!;
	Node fingerRoot = null!;
	Button skipButton = null!;
	Image contactPoint2 = null!;
	Action? callBack, forceBlockClickAction, onSkip;
	MyDirection myCurrentDirection;
	bool forceBlock, hasEnded, pressed;
	float scale;

	/// <summary>The node that the finger points at.</summary>
	public Node Target { get; private set; } = null!;

	public override bool NeedAnimation => false;

	public override bool EnabledBlock => false;

	public override bool EscKeyBack => !forceBlock || onSkip != null;

	public override void OnBackKey() => EndStep(onSkip);

	/// <summary>Points a finger at a button or another target.</summary>
	/// <param name="onTapped">
	/// The action to run when the player clicks on the target, before the target's own action. Only used if force is true
	/// </param>
	/// <param name="force">Whether clicks outside the target are blocked</param>
	/// <param name="forceBlockClickAction">
	/// The action to run with the next click anywhere, which also removes the finger. Only used if force is false
	/// </param>
	/// <param name="scale">The size of the bright area, relative to the target</param>
	/// <param name="onSkip">The action to run if the player skips this step, or null if they can't. Only used if force is true</param>
	public static void Show(Node rect, Action? onTapped, MyDirection type, bool force = true, Action? forceBlockClickAction = null,
		float scale = 1, Action? onSkip = null) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_FingerGuid, [rect, onTapped, type, force, forceBlockClickAction, scale, onSkip]);

	/// <summary>Closes the pointing finger in the next frame.</summary>
	public static void CloseBlock() => MonoHelper.StartRoutine(LateCloseWindow());

	static IEnumerator LateCloseWindow()
	{
		yield return null;
		ViewManager.Instance.CloseWindow(WindowID.Win_FingerGuid);
	}

	public override void OnInit()
	{
		base.OnInit();
		_targetRectTransform = Node.FindChildRecursive("TargetRectTransform")!.Rect!;
		_guideBlockImage = Node.Get<GuideBlockImage>()!;
		fingerRoot = Node.FindChildRecursive("Obj")!;
		contactPoint2 = fingerRoot.Get<Image>("ContactPoint2")!;
		skipButton = this.SetButton("SkipGuideButton", TextManager.Instance[Texts.Skip], OnBackKey)!;
	}

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		(Target, callBack, myCurrentDirection) = (paras.Get<Node>(0)!, paras.Get<Action>(1), paras.Get<MyDirection>(2));
		(forceBlock, forceBlockClickAction, scale, onSkip) = (paras.Get<bool>(3), paras.Get<Action>(4), paras.Get<float>(5), paras.Get<Action>(6));
		if (ViewManager.Instance.CurrentViewID == ViewID.MainView)
			skipButton.Node.Rect!.AnchoredPosition = skipButton.Node.Rect.AnchoredPosition with { X = HubSkipPosition };
		FollowTarget();
		KeepHandVisible();
		// The previous tutorial text may already have asked the player to click on the target. If they press it just as the tutorial's finger
		// appears, count the click.
		pressed = forceBlock && Pointer.Phase == PointerPhase.Began && Canvas.Main is { } mainCanvas
			&& Target.Rect!.Contains(mainCanvas.ScreenToWorld(Pointer.Position));
		Tween.Value(_guideBlockImage.MaskScale * InitialHoleScale, _guideBlockImage.MaskScale, CloseInTime, s => _guideBlockImage.MaskScale = s, Node)
			.InRealTime();
		FingerAni(moves[myCurrentDirection]);
	}

	protected override void OnLateUpdate()
	{
		if (Target.Gone)
			CloseWindow();
		else
			FollowTarget();
	}

	/// <summary>Whether clicks outside the target are blocked. If the target is hidden, the player can click anywhere.</summary>
	public bool BlocksClicks => forceBlock && Target is { Gone: false, ActiveInTree: true } && Node.Rect!.Contains(fingerRoot.Position);

	/// <summary>
	/// Clicks the button that the tutorial's finger points at. If the target isn't a button, removes the finger and its text instead, unless
	/// the finger blocks all other clicks.
	/// </summary>
	public void Press()
	{
		if (Target.Gone)
			return;
		if (Target.GetAbove<Button>() is { Interactable: true } button)
		{
			EndStep(forceBlock ? callBack : null);
			button.Click();
		}
		else if (!forceBlock)
		{
			ViewManager.Instance.TryGetWindow<PromptStrip>()?.OnBackKey();
			EndStep(forceBlockClickAction);
		}
	}

	/// <summary>Turns the tutorial's pointing hand around if its wrist would be beyond the upper or lower edge of the screen.</summary>
	void KeepHandVisible()
	{
		if (myCurrentDirection > MyDirection.down)
			return;
		var from = moves[myCurrentDirection].StartOffset.Y;
		var wrist = fingerRoot.LocalPosition.Y + (from + MathF.CopySign(HandLength, from)) * Canvas.UnitsPerWorld;
		if (wrist > Node.Rect!.Min.Y && wrist < Node.Rect.Max.Y)
			return;
		myCurrentDirection = myCurrentDirection == MyDirection.up ? MyDirection.down : MyDirection.up;
		FollowTarget();
	}

	// Moves the tutorial's finger to the current position of its target. The target can move when a window opens with an animation, a list
	// scrolls, or the screen changes its size.
	void FollowTarget()
	{
		Vector3 min = Vector3.Transform(new(Target.Rect!.Min, 0), Target.Matrix),
			max = Vector3.Transform(new(Target.Rect.Max, 0), Target.Matrix);
		fingerRoot.Active = Target.ActiveInTree && (forceBlock || !ViewManager.Instance.IsCovered(Target));
		_targetRectTransform.Node.Position = (min + max) / 2;
		fingerRoot.Position = _targetRectTransform.Node.Position + new Vector3(0, moves[myCurrentDirection].VerticalShift * (max - min).Y, 0);
		_targetRectTransform.Size = Vector3.Abs(max - min).AsVector2() * Canvas.UnitsPerWorld * scale;
		_guideBlockImage.SetBlockRectTransform(BlocksClicks ? _targetRectTransform : null);
		skipButton.Node.Active = BlocksClicks && onSkip != null;
	}

	void FingerAni(Move move)
	{
		var finger = fingerRoot.FindChildRecursive(move.Finger)!;
		var stopPosition = move.StopOffset * Canvas.UnitsPerWorld;
		finger.Active = true;
		contactPoint2.Node.Rect!.AnchoredPosition = stopPosition;
		Pose(0);
		Tween.Run(MoveTime + RestTime, Pose, Node).With(Ease.Linear).Loop(thereAndBack: false).InRealTime();

		void Pose(float progress)
		{
			var time = progress * (MoveTime + RestTime);
			var ringProgress = Math.Max(0, time - MoveTime) / RestTime;
			finger.Rect!.AnchoredPosition = stopPosition + move.StartOffset * Canvas.UnitsPerWorld
				* (1 - Tween.ApplyEase(Math.Min(1, time / MoveTime), Ease.InOut));
			contactPoint2.Node.LocalScale = new(0.3f + Tween.ApplyEase(ringProgress, default));
			contactPoint2.Alpha = move.ShowsRing && ringProgress > 0 ? 1 - ringProgress : 0;
		}
	}

	/// <summary>
	/// Whether the tutorial blocks a click at this position. Also handles clicks on the target, so that the tutorial's callback runs before
	/// the target's own action.
	/// </summary>
	public bool IsRaycastLocationValid(Vector3 worldPosition)
	{
		DetectClick();
		// Also block the mouse wheel, so that the player can't scroll the target of the tutorial's finger out of view.
		return BlocksClicks && (Pointer.Wheel != 0 || !Target.Rect!.Contains(worldPosition));
	}

	// Detects the click that removes the tutorial's finger: a click on its target or, if the finger doesn't block other clicks, a click
	// anywhere. The click that made the finger appear doesn't count.
	void DetectClick()
	{
		if (hasEnded || Canvas.Main is not { } mainCanvas)
			return;
		var isValidClick = !forceBlock || BlocksClicks && Target.Rect!.Contains(mainCanvas.ScreenToWorld(Pointer.Position));
		if (Pointer.Phase == PointerPhase.Began)
			pressed = isValidClick;
		var waitsForSwipe = forceBlock && myCurrentDirection > MyDirection.down;
		// Releasing the pointer after dragging a list doesn't count as a click.
		if (!pressed || !isValidClick || !waitsForSwipe && UIPointer.HasPressStartedScroll
			|| Pointer.Phase != (waitsForSwipe ? PointerPhase.Moved : PointerPhase.Ended))
			return;
		if (forceBlock)
			EndStep(callBack);
		else if (forceBlockClickAction != null)
			EndStep(forceBlockClickAction);
	}

	void EndStep(Action? action)
	{
		hasEnded = true;
		CloseBlock();
		action?.Invoke();
	}
}
