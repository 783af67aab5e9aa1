namespace ZT4.Client;

/// <summary>Tells the player that parts of a costume have expired. This window only opens once per session.</summary>
public sealed class CostumePassDueTipPanel : UIWindowBase
{
	/// <summary>Whether the window has already been shown in this session.</summary>
	public static bool tiped { get; set; }

	Action? callbackOnClose;

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		var state = EquipManager.Instance.GetCostumeState(out var costumeId);
		if (tiped || state == EquipManager.CostumeState.None)
		{
			CloseWindow();
			return;
		}
		tiped = true;
		Singletons.Register(static () => tiped = false);
		callbackOnClose = paras.Get<Action>(0);
		this.SetText("DescText", TextManager.Instance[Texts.CostumeExpired]);
		this.SetButton("CloseButton", null, CloseWindow);
		this.SetButton("Button", TextManager.Instance[Texts.Confirm], () =>
		{
			CloseWindow();
			WardrobeNavigation.ToWardrobe("CostumePassDue", state, costumeId);
		});
	}

	public override void OnClose()
	{
		base.OnClose();
		callbackOnClose?.Invoke();
	}
}
