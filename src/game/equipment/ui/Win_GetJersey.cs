using Zt4Proto;

namespace ZT4.Client;

/// <summary>Announces the jersey and shorts that the player has unlocked by winning fans.</summary>
public sealed class Win_GetJersey : UIWindowBase
{
	Action? callbackOnClose;

	public static void Open(JerseyBaseData[] jerseys, Action onClosed) =>
		ViewManager.Instance.OpenWindow(WindowID.Win_GetNewJersey, [jerseys, onClosed]);

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		callbackOnClose = paras.Get<Action>(1);
		if (paras.Get<JerseyBaseData[]>(0) is not [var jersey, var shorts])
			return;
		SoundsManger.Instance.Play(SoundID.NewEquipment);
		this.SetSprite("JerseyIcon", JerseyHelper.GetIconPath(jersey));
		this.SetSprite("ShortsIcon", JerseyHelper.GetIconPath(shorts));
		this.SetText("DescText", TextManager.Instance.Fill("TXT_Get_Jersey", (string)TextManager.Instance[jersey.Name]));
		this.SetButton("JumpButton", TextManager.Instance["TXT_Go_View_Jersey"], () =>
		{
			// The close callback would show the hub's next announcement. Remove it, because the player leaves the hub for the wardrobe.
			callbackOnClose = null;
			WardrobeNavigation.ToWardrobe(PlayerShowView.JerseyPanelID);
		});
		this.SetButton("CloseButton", null, CloseWindow);
	}

	public override void OnClose()
	{
		base.OnClose();
		callbackOnClose?.Invoke();
	}
}
