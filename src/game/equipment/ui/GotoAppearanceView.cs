using Engine;

namespace ZT4.Client;

/// <summary>Opens the wardrobe when the player clicks on their character or drags it.</summary>
public sealed class GotoAppearanceView : Component
{
	bool touched;

	/// <summary>If true, the wardrobe doesn't open when the player clicks on their character.</summary>
	[NoCopy]
	public bool switched { get; set; }

	protected override void OnCreated() => Get<Button>()?.SetClick(() => Go(PlayerShowView.BaseAppearancePanelID));

	void Go(int tab)
	{
		if (EquipManager.Instance.Inited && !switched)
			WardrobeNavigation.ToWardrobe(tab);
	}

	protected override void OnUpdate()
	{
		if (Pointer.Phase == PointerPhase.Began)
			touched = UIPointer.Hovered == Node;
		else if (Pointer.Phase == PointerPhase.Ended && touched && ViewManager.Instance.windowsCount == 0)
		{
			touched = false;
			if (UIPointer.Hovered == null)
				Go(PlayerShowView.NumberPanelID);
		}
	}

	protected override void OnDisabled() => switched = touched = false;
}
