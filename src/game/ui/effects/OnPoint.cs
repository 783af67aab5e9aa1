using Engine;

namespace ZT4.Client;

/// <summary>Runs an action when it is touched.</summary>
public sealed class OnPoint : Component, IPointerDown
{
	Action? action;

	public void OnPointDown(Action action) => this.action = action;

	public void PointerDown(PointerEvent e) => action?.Invoke();
}
