using Engine;

namespace ZT4.Client;

/// <summary>Asks whether the player likes the game, and if so, opens the page on which they can rate it.</summary>
public sealed class GradingView : UIWindowBase
{
	Action? onBackAction;

	/// <summary>The Escape key doesn't close this window, because the player must answer the question.</summary>
	public override bool EscKeyBack => false;

	public static void Open(Action onClosed) => ViewManager.Instance.OpenWindow(WindowID.Win_Grading, [onClosed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		onBackAction = paras.Get<Action>(0);
		this.SetShown("BadTip", false);
		this.SetButton("GoodButton", null, GotoGoodView);
		this.SetButton("BadButton", null, GotoBadView);
		this.SetButton("SureButton", null, CloseWindow);
	}

	public void GotoGoodView()
	{
		GradingSystemManager.Instance.OnAnswered();
		if (Partners.Instance.Url("rating") is { } page)
			Device.OpenUrl(page);
		CloseWindow();
	}

	public void GotoBadView()
	{
		GradingSystemManager.Instance.OnAnswered();
		this.SetShown("BG", false);
		this.SetShown("BadTip", true);
	}

	public override void OnClose()
	{
		base.OnClose();
		onBackAction?.Invoke();
	}
}
