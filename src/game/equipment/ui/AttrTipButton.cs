using Engine;

namespace ZT4.Client;

/// <summary>Opens the explanation of the attributes.</summary>
public sealed class AttrTipButton : Component
{
	protected override void OnCreated() => Get<Button>()?.SetClick(static () => ViewManager.Instance.OpenWindow(WindowID.Win_PlayerAttribute));
}
