using Engine;

namespace ZT4.Client;

/// <summary>The career's card among the modes: where the player is on his road, and what it costs to go on.</summary>
public sealed class VC_PveMatch : Component
{
	public void Refresh()
	{
	}

	public void UpdateButtonState()
	{
	}

	public void ShowLockedTip() =>
		ViewManager.Instance.OpenWindow(WindowID.Win_TipBox, false, (string)TextManager.Instance["TXT_PveLockedTip"]);

	public void CleanUp()
	{
	}
}
