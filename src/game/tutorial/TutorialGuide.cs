using System.Numerics;
using Engine;
using ZT4.UI;

namespace ZT4.Client;

/// <summary>
/// Explains one part of the screen with a text above or below it. The rest of the screen is darkened, and a finger can point at the
/// explained part.
/// </summary>
public sealed class TutorialGuide : UIWindowBase, IHitFilter
{
	public enum MyDirection
	{
		none,
		up,
		down,
		left,
		right,
	}

	/// <summary>How long the text stays open before the player can close it with a click, in seconds.</summary>
	const float MinDisplayTime = 2;

	const float MoveTime = 1, RestTime = 0.6f, TextDistance = 45;

	UIRect _targetRectTransform = null!, bubble = null!;
	GuideBlockImage _guideBlockImage = null!;
	Node fingerRoot = null!;
	Node? target;
	Text tipText = null!;
	Action? onExit, forceBlockClickAction;
	string[] texts = [];
	int textIndex;
	float openedAt, scale;
	bool forceBlock;

	public override bool NeedAnimation => false;

	public override bool EnabledBlock => false;

	public override bool EscKeyBack => true;

	/// <summary>Explains one part of the screen with a text, page by page.</summary>
	/// <param name="caption">A caption that isn't shown</param>
	/// <param name="onExit">The action to run after the last page</param>
	/// <param name="force">Whether clicks outside the target and the text are blocked</param>
	/// <param name="forceBlockClickAction">The action to run with every click. Only used if force is false</param>
	/// <param name="scale">The size of the bright area, relative to the target</param>
	public static void Show(string? caption, List<string> texts, Action? onExit, Node? rect, MyDirection type, bool force,
		Action? forceBlockClickAction, float scale) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_TutorialGuid,
			[caption, texts.ToArray(), onExit, rect, type, force, forceBlockClickAction, scale]);

	public static void Close() => ViewManager.Instance.CloseWindow(WindowID.Win_TutorialGuid);

	public override void OnInit()
	{
		base.OnInit();
		_targetRectTransform = Node.FindChildRecursive("TargetRectTransform")!.Rect!;
		_guideBlockImage = Node.Get<GuideBlockImage>()!;
		fingerRoot = Node.FindChildRecursive("Obj")!;
		bubble = Node.FindChildRecursive("Bubble")!.Rect!;
		tipText = Node.Get<Text>("TipText")!;
		Node.Get<Text>("EnterText")!.Value = TextManager.Instance[Texts.Next];
		Node.Get<Button>("GuideButton")!.SetClick(Next);
	}

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		(texts, onExit, target) = (paras.Get<string[]>(1) ?? [], paras.Get<Action>(2), paras.Get<Node>(3));
		(forceBlock, forceBlockClickAction, scale) = (paras.Get<bool>(5), paras.Get<Action>(6), paras.Get<float>(7));
		(openedAt, textIndex) = (Clock.RealNow, 0);
		ShowNextPage();
		FollowTarget();
		Animate(paras.Get<MyDirection>(4));
	}

	protected override void OnLateUpdate()
	{
		if (target is { Gone: true })
			CloseWindow();
		else
			FollowTarget();
	}

	void FollowTarget()
	{
		if (target is not { Rect: { } shape })
		{
			fingerRoot.Active = false;
			return;
		}
		Vector3 min = Vector3.Transform(new(shape.Min, 0), target.Matrix), max = Vector3.Transform(new(shape.Max, 0), target.Matrix);
		fingerRoot.Position = _targetRectTransform.Node.Position = (min + max) / 2;
		_targetRectTransform.Size = Vector3.Abs(max - min).AsVector2() * Canvas.UnitsPerWorld * scale;
		_guideBlockImage.SetBlockRectTransform(forceBlock ? _targetRectTransform : null);

		// Place the text above or below the target instead of covering the target.
		var targetY = fingerRoot.LocalPosition.Y;
		var distance = (_targetRectTransform.Height + bubble.Height) / 2 + _guideBlockImage.Margin + TextDistance;
		bubble.AnchoredPosition = bubble.AnchoredPosition with { Y = targetY > 0 ? targetY - distance : targetY + distance };
	}

	void Animate(MyDirection direction)
	{
		if (direction == MyDirection.none || fingerRoot.FindChildRecursive(direction == MyDirection.up ? "UpFinger" : "DownFinger") is not { } finger)
			return;
		var from = direction switch
		{
			MyDirection.up => new Vector2(0, 0.61f),
			MyDirection.down => new(0, -0.61f),
			MyDirection.left => new(-4, 0),
			_ => new(4, 0),
		};
		finger.Active = true;
		Tween.Run(MoveTime + RestTime, progress =>
		{
			var moveProgress = Tween.ApplyEase(Math.Min(1, progress * (MoveTime + RestTime) / MoveTime), Ease.InOut);
			finger.Rect!.AnchoredPosition = from * Canvas.UnitsPerWorld * (1 - moveProgress);
		}, Node).With(Ease.Linear).Loop(thereAndBack: false).InRealTime();
	}

	void ShowNextPage() => tipText.Value = textIndex < texts.Length ? texts[textIndex++].Replace("\\n", "\n") : "";

	/// <summary>
	/// Shows the next page of the text, or closes the text after the last page. The text stays open for a minimum time, so that the player can
	/// read it.
	/// </summary>
	public void Next()
	{
		if (textIndex < texts.Length)
			ShowNextPage();
		else if (Clock.RealNow - openedAt >= MinDisplayTime)
			OnBackKey();
	}

	/// <summary>Closes the tutorial text, even if the player hasn't had time to read it. They may know it already.</summary>
	public override void OnBackKey()
	{
		CloseWindow();
		onExit?.Invoke();
	}

	/// <summary>Whether this window intercepts a click at this position.</summary>
	public bool IsRaycastLocationValid(Vector3 world)
	{
		if (!forceBlock && Pointer.Phase == PointerPhase.Ended)
			forceBlockClickAction?.Invoke();
		return forceBlock && target is not { Rect: not null, ActiveInTree: true } || forceBlock && !target!.Rect!.Contains(world);
	}
}
