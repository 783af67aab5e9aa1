using Engine;

namespace ZT4.Client;

/// <summary>The player himself on a menu: a tap leads to his looks. One who is dragged round shows his back, and so his number.</summary>
public sealed class GotoAppearanceView : Component
{
	bool touched;

	/// <summary>Keeps both ways shut until it shows anew.</summary>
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
			touched = UIPointer.Over == Node;
		else if (Pointer.Phase == PointerPhase.Ended && touched && ViewManager.Instance.windowsCount == 0)
		{
			touched = false;
			if (UIPointer.Over == null)
				Go(PlayerShowView.NumberPanelID);
		}
	}

	protected override void OnDisabled() => switched = touched = false;
}
