/*
 * Shows a scrollable map of levels and starts the chosen one. OnOpen builds the map through
 * InitView, which selects the player's current level and scrolls to it. Taps on the panel go
 * through Choose, which stores selectedLevel for Play. Energy texts are refreshed by a one-second
 * timer and by server messages, and closing the window runs the opener's callback.
 */
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The career map, where the player can see their progress and select a level.</summary>
public sealed class Win_CheckpointSelected : UIWindowBase
{
	const float ScrollTime = 0.5f, FadeTime = 0.2f;

	ScrollRect scrollView = null!;
	Node levelContent = null!;
	VC_CheckPointPanel panel = null!;
	Action? _onClose;
	Tween? scrollTween;
	int selectedLevel;

	static PVEServer Career => PVEServer.Instance;

	public static void Open(Action onClosed) => ViewManager.Instance.OpenWindow(WindowID.Win_PVELevelSelect, [onClosed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		_onClose = paras.Get<Action>(0);
		InitView();
		ShowEnergy();
		RegisterTimer(1, ShowEnergy, isLooped: true);
		var group = Node.Get<CanvasGroup>()!;
		group.Alpha = 0;
		Tween.Fade(group, 1, FadeTime);
	}

	void InitView()
	{
		scrollView = Node.Get<ScrollRect>("levelScrollView")!;
		levelContent = Node.FindChildRecursive("levelContent")!;
		panel = Assets.Spawn("UIPrefab/Window/PVE/VC_CheckPointPanel", levelContent)!.Get<VC_CheckPointPanel>()!;
		panel.OnOpen([]);
		// The scrolled content takes the panel's width. This has to happen before
		// SetToCurrentLevel, which limits its target to the scroll range.
		levelContent.Rect!.Size = levelContent.Rect.Size with { X = panel.Width };
		scrollView.Changed += _ => ShowVisibleParts();
		// A drag stops the running animation, which would otherwise keep pulling the map away from
		// the player's finger.
		scrollView.DragBegan += () => scrollTween?.Kill();

		this.ReplaceText("titleText", TextManager.Instance["TXT_SelectLevel"]);
		this.ReplaceText("backLevelText", TextManager.Instance["TXT_BackToCurrentLevel"]);
		Node.Get<Button>("returnCurrent")!.SetClick(ScrollToCurrentLevel);
		Node.Get<Button>("closeButton")!.SetClick(CloseWindow);
		Node.Get<Button>("playButton")!.SetClick(Play);
		panel.Tapped += Choose;
		// Selecting a level here gives Play a valid selectedLevel even if the player never taps
		// the map.
		Choose(Career.PlayerBaseLevel);
		SetToCurrentLevel();
	}

	/// <summary>Selects a level on the career map. It only starts when the player clicks on the button below the map.</summary>
	void Choose(int level)
	{
		selectedLevel = level;
		panel.Choose(level);
		this.ReplaceText("playText", TextManager.Instance.Fill("TXT_PVE_Level2", level));
		this.ReplaceText("nameText", PVEServer.GetLevelName(level));
		this.SetShown("WonBefore", Career.HasWon(level));
	}

	void Play()
	{
		if (PVEManager.Instance.IsEntering)
			return;
		Game.Instance.CurrSelectGameType = GAME_TYPE.GAME_PVE;
		// The choice is stored before the energy check, so it's kept even when the energy window
		// opens instead. This window then stays open behind it.
		Career.SelectBaseLevel = selectedLevel;
		if (Career.energy < 1)
		{
			Win_PveEnergy.Open();
			return;
		}
		CloseWindow();
		PVEManager.Instance.Play();
	}

	void ShowVisibleParts()
	{
		var left = scrollView.Offset.X;
		panel.ShowPartsBetween(left, left + scrollView.Node.Rect!.Size.X);
	}

	/// <summary>Returns the scroll position that centres the player's current level, as far as the ends of the map allow.</summary>
	float GetCurrentLevelX() =>
		Math.Clamp(panel.PositionOf(Career.PlayerBaseLevel).X - scrollView.Node.Rect!.Size.X / 2, 0, scrollView.MaxOffset.X);

	void ScrollTo(float x) => scrollView.Offset = scrollView.Offset with { X = x };

	void SetToCurrentLevel()
	{
		// For example, in a view 1000 wide, a level at 2300 gives 1800, and one at 300 gives -200,
		// which is raised to 0.
		ScrollTo(GetCurrentLevelX());
		ShowVisibleParts();
	}

	public void ScrollToCurrentLevel()
	{
		scrollTween?.Kill();
		// Clear the leftover speed of a swipe, so that it doesn't work against the animation.
		scrollView.Velocity = default;
		scrollTween = Tween.Value(scrollView.Offset.X, GetCurrentLevelX(), ScrollTime, ScrollTo, Node);
	}

	void ShowEnergy()
	{
		this.ReplaceText("HealthPoint", $"{Career.energy} / {Career.dailyEnergyMax}");
		this.SetShown("NextEnergy", Career.energy < Career.dailyEnergyMax);
		PveUtility.ShowRemainTime(Node.Get<Text>("TipText"));
	}

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		if (message is PveRefreshEnergyMsg or PveRecoverEnergyByAdsMsg or PveGainEnergyMsg)
			ShowEnergy();
	}

	public override void OnClose()
	{
		base.OnClose();
		var onClosed = _onClose;
		// Cleared before the call, so the callback can't run twice if it leads back here.
		_onClose = null;
		onClosed?.Invoke();
	}
}
