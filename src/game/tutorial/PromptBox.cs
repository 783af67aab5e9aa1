using System.Collections;
using Engine;
using ZT4.UI;

namespace ZT4.Client;

/// <summary>
/// A message from the coach, with one or more pages. The player can go to the next page and, in some cases, skip the rest.
/// </summary>
public sealed class PromptBox : UIWindowBase
{
	/// <summary>The distance between the text and the lower edge of the screen, if the text is at the bottom, in canvas units.</summary>
	const float BottomMargin = 40;

	/// <summary>The height of the speech bubble without its text, in canvas units.</summary>
	const float BubblePadding = 186;

	Action? onExit, onSkip;
	Func<Node?>? getTarget;
	string[] texts = [];
	Text tipText = null!;
	int textIndex;

	public override bool EscKeyBack => !Tutorial.Running;

	/// <summary>
	/// While the player is the keeper in the tutorial match, a swipe shows the next page of the coach's message, like the "Next" button.
	/// </summary>
	public override Action? ClickAction => Tutorial.OnPitch && IsKeeper ? HandlePitchClick : PressTarget;

	/// <summary>
	/// While the player is the shooter in the tutorial match, the last page of the coach's message closes as soon as a swipe begins. The same
	/// swipe then also counts as a shot.
	/// </summary>
	public override Action? PressAction => Tutorial.OnPitch && !IsKeeper ? HandlePitchClick : null;

	static bool IsKeeper => Game.Instance.GameMode == E_GAME_MODE.EGM_GOALKEEPING;

	/// <summary>Closes the text if the player can skip it. Otherwise, shows the next page.</summary>
	public override void OnBackKey()
	{
		if (onSkip != null)
			Skip();
		else
			Next();
	}

	/// <summary>Shows a message from the coach, page by page.</summary>
	/// <param name="caption">A caption that isn't shown</param>
	/// <param name="onExit">The action to run after the last page of the text</param>
	/// <param name="onSkip">The action to run if the player skips the coach's text, or null if they can't skip it</param>
	/// <param name="getTarget">
	/// Returns the button or other part of the screen that the text explains. The player can click on it while they read the text
	/// </param>
	public static void Show(string? caption, string[] texts, Action? onExit, Action? onSkip, Func<Node?>? getTarget = null) =>
		ViewManager.Instance.OpenWindow(
			Tutorial.OnPitch ? WindowID.Win_PromptLine : WindowID.Win_PromptBox, [caption, texts, onExit, onSkip, getTarget]);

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
		if (Node.FindChildRecursive("Bubble")?.Rect is { } bubble
			&& (Tutorial.OnPitch && IsKeeper || TargetShape is { } target && UITools.IsOverLap(bubble, target)))
			MoveToBottom(bubble);
		if (TargetShape is { } targetRect && Node.Child("Coach")?.Rect is { } coach && UITools.IsOverLap(coach, targetRect))
			MoveCoachToOtherSide();
		UpdateSpotlight();
	}

	/// <summary>Moves the coach to the other side of the screen, so that they don't cover the button that their text is about.</summary>
	void MoveCoachToOtherSide()
	{
		foreach (var part in (ReadOnlySpan<string>)["CoachLight", "Coach", "Bubble"])
			if (Node.Child(part)?.Rect is { } rect)
				rect.AnchoredPosition = rect.AnchoredPosition with { X = -rect.AnchoredPosition.X };
		Node.Child("Coach")!.LocalScale = new(-1, 1, 1);
		if (Node.FindChildRecursive("Tip") is not { Rect: { } tip } arrow)
			return;
		tip.AnchorMin = tip.AnchorMax = new(1, 0);
		tip.AnchoredPosition = tip.AnchoredPosition with { X = -tip.AnchoredPosition.X };
		arrow.LocalEuler = new(0, 0, 90);
	}

	/// <summary>The button or other part of the screen that the coach explains, or null if there is none.</summary>
	UIRect? TargetShape => getTarget?.Invoke() is { ActiveInTree: true } target ? (target.GetAbove<Button>()?.Node ?? target).Rect : null;

	public override void OnRenderUpdate() => UpdateSpotlight();

	// While the coach explains a button, the rest of the screen is dark. The button may be part of a list that scrolls or is refilled, so
	// update the position of the bright area around it in every frame.
	void UpdateSpotlight()
	{
		if (Node.Child("Spot")?.Get<GuideBlockImage>() is not { } spotlight)
			return;
		var target = TargetShape;
		this.SetShown("Shade", target == null);
		spotlight.Node.Active = target != null;
		spotlight.SetBlockRectTransform(target);
	}

	/// <summary>
	/// Moves the coach's message to the bottom of the screen, so that it doesn't cover the shooter or the button that the coach explains.
	/// </summary>
	static void MoveToBottom(UIRect bubble)
	{
		bubble.AnchorMin = bubble.AnchorMax = bubble.Pivot = new(0.5f, 0);
		bubble.AnchoredPosition = new(bubble.AnchoredPosition.X, BottomMargin);
	}

	void ShowNextPage()
	{
		tipText.Value = textIndex < texts.Length ? texts[textIndex++].Replace("\\n", "\n") : "";
		if (!Tutorial.OnPitch && Node.FindChildRecursive("Bubble")?.Rect is { } bubble)
			bubble.Height = tipText.NaturalSize.Y + BubblePadding;
	}

	// The coach's text covers the button that leaves the tutorial, so check whether a click on the text hits this button.
	void HandlePitchClick()
	{
		var quitWidget = ViewManager.Instance.GetWidget(WidgetID.GW_QuitGuid);
		if (quitWidget?.Get<Button>("SkipButton") is not { Node: { ActiveInTree: true } quitButton }
			|| Canvas.Main is not { } mainCanvas || !quitButton.Rect!.Contains(mainCanvas.ScreenToWorld(Pointer.Position)))
		{
			Next();
			return;
		}
		CloseWindow();
		GuideSever.Instance.SKipFun();
	}

	/// <summary>
	/// Lets the player click on the button that the coach's message is about. The click closes the message and also triggers the button.
	/// </summary>
	void PressTarget()
	{
		if (Canvas.Main is not { } mainCanvas || TargetShape?.Contains(mainCanvas.ScreenToWorld(Pointer.Position)) != true)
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
