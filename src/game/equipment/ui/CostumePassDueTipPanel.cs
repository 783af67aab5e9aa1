namespace ZT4.Client;

/// <summary>Tells the player that parts of a costume have expired.</summary>
public sealed class CostumePassDueTipPanel : UIWindowBase
{
	/// <summary>Whether the player has already been told about expired costumes since the game started.</summary>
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
