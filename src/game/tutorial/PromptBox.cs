using System.Collections;
using Engine;
using ZT4.UI;

namespace ZT4.Client;

/// <summary>Somebody speaks to the player, page after page. He goes on, or skips the rest where he may.</summary>
public sealed class PromptBox : UIWindowBase
{
	/// <summary>Between the words and the lower edge, where they stand there.</summary>
	const float FootMargin = 40;

	/// <summary>Above the words, and below them with the keys.</summary>
	const float BubblePadding = 186;

	Action? onExit, onSkip;
	Func<Node?>? getTarget;
	string[] texts = [];
	Text tipText = null!;
	int textIndex;

	public override bool EscKeyBack => !Lesson.Running;

	/// <summary>On the pitch he may try at once what he reads: the dive takes the words away.</summary>
	public override Action? ClickAction => Lesson.OnPitch && IsKeeper ? HandlePitchClick : PressTarget;

	/// <summary>Before a shot they make room as it begins, so that it counts.</summary>
	public override Action? PressAction => Lesson.OnPitch && !IsKeeper ? HandlePitchClick : null;

	static bool IsKeeper => Game.Instance.GameMode == E_GAME_MODE.EGM_GOALKEEPING;

	/// <summary>Out of the step where that is offered, or on.</summary>
	public override void OnBackKey()
	{
		if (onSkip != null)
			Skip();
		else
			Next();
	}

	/// <param name="caption">not shown</param>
	/// <param name="onExit">runs with the last page</param>
	/// <param name="onSkip">offers to skip the rest</param>
	/// <param name="named">what the words name, and a finger points at after them</param>
	public static void Show(string? caption, string[] texts, Action? onExit, Action? onSkip, Func<Node?>? named = null) =>
		ViewManager.Instance.OpenWindow(Lesson.OnPitch ? WindowID.Win_PromptLine : WindowID.Win_PromptBox, [caption, texts, onExit, onSkip, named]);

	public override void OnInit()
	{
		base.OnInit();
		if (_inited)
			return;
		_inited = true;
		tipText = Node.Get<Text>("TipText")!;
		Node.Get<Text>("EnterText")!.Value = TextManager.Instance[Texts.Next];
		Node.Get<Button>("GuideButton")!.SetClick(Next);
		var skip = Node.Get<Button>("SkipGuideButton")!;
		skip.Label!.Value = TextManager.Instance[Texts.Skip];
		skip.Node.Active = onSkip != null;
		skip.SetClick(Skip);
	}

	public override void OnOpen(object?[] paras)
	{
		onSkip = paras.ElementAtOrDefault(3) as Action;
		getTarget = paras.ElementAtOrDefault(4) as Func<Node?>;
		base.OnOpen(paras);
		onExit = paras.ElementAtOrDefault(2) as Action;
		texts = paras.ElementAtOrDefault(1) as string[] ?? [];
		textIndex = 0;
		ShowNextPage();
		if (Node.FindChildRecursive("Bubble")?.Rect is { } words && (Lesson.OnPitch && IsKeeper || TargetShape is { } target && UITools.IsOverLap(words, target)))
			MoveToFoot(words);
		if (TargetShape is { } key && Node.Child("Coach")?.Rect is { } coach && UITools.IsOverLap(coach, key))
			ChangeSides();
		UpdateSpotlight();
	}

	/// <summary>He would stand before what he speaks of.</summary>
	void ChangeSides()
	{
		foreach (var part in (ReadOnlySpan<string>)["CoachLight", "Coach", "Bubble"])
			if (Node.Child(part)?.Rect is { } place)
				place.AnchoredPosition = place.AnchoredPosition with { X = -place.AnchoredPosition.X };
		Node.Child("Coach")!.LocalScale = new(-1, 1, 1);
		if (Node.FindChildRecursive("Tip") is not { Rect: { } tip } arrow)
			return;
		tip.AnchorMin = tip.AnchorMax = new(1, 0);
		tip.AnchoredPosition = tip.AnchoredPosition with { X = -tip.AnchoredPosition.X };
		arrow.LocalEuler = new(0, 0, 90);
	}

	/// <summary>Where the finger will point.</summary>
	UIRect? TargetShape => getTarget?.Invoke() is { ActiveInTree: true } target ? (target.GetAbove<Button>()?.Node ?? target).Rect : null;

	public override void OnRenderUpdate() => UpdateSpotlight();

	// Lists move and are filled anew while he reads.
	void UpdateSpotlight()
	{
		if (Node.Child("Spot")?.Get<GuideBlockImage>() is not { } spot)
			return;
		var target = TargetShape;
		this.SetShown("Shade", target == null);
		spot.Node.Active = target != null;
		spot.SetBlockRectTransform(target);
	}

	/// <summary>A keeper must see who shoots, and everybody what is spoken of.</summary>
	static void MoveToFoot(UIRect line)
	{
		line.AnchorMin = line.AnchorMax = line.Pivot = new(0.5f, 0);
		line.AnchoredPosition = new(line.AnchoredPosition.X, FootMargin);
	}

	void ShowNextPage()
	{
		tipText.Value = textIndex < texts.Length ? texts[textIndex++].Replace("\\n", "\n") : "";
		if (!Lesson.OnPitch && Node.FindChildRecursive("Bubble")?.Rect is { } bubble)
			bubble.Height = tipText.NaturalSize.Y + BubblePadding;
	}

	// The key that leaves the lesson lies under the ground of these words.
	void HandlePitchClick()
	{
		if (ViewManager.Instance.GetWidget(WidgetID.GW_QuitGuid)?.Get<Button>("SkipButton") is not { Node: { ActiveInTree: true } key }
			|| Canvas.Main is not { } screen || !key.Rect!.Contains(screen.ScreenToWorld(Pointer.Position)))
		{
			Next();
			return;
		}
		CloseWindow();
		GuideSever.Instance.SKipFun();
	}

	/// <summary>Who taps what he reads of need not press "Next" first, nor tap it again under the finger.</summary>
	void PressTarget()
	{
		if (Canvas.Main is not { } screen || TargetShape?.Contains(screen.ScreenToWorld(Pointer.Position)) != true)
			return;
		textIndex = texts.Length;
		Next();
		ViewManager.Instance.TryGetWindow<FingerGuide>()?.Press();
	}

	void Next()
	{
		if (Closed)
			return;
		if (textIndex < texts.Length)
		{
			ShowNextPage();
			return;
		}
		onExit?.Invoke();
		CloseWindow();
	}

	void Skip()
	{
		if (Archive.GetGuidLevel() == GuidLevel.GotoBuyChest)
			WindowStartCourtine(SkipFromChest());
		else
			Leave();
	}

	IEnumerator SkipFromChest()
	{
		yield return GameSceneManager.Instance.SwitchArtScene(GameSceneManager.SceneName.Art01);
		Leave();
	}

	void Leave()
	{
		CloseWindow();
		onSkip?.Invoke();
	}
}
