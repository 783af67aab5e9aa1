using System.Numerics;

namespace Engine;

/// <summary>
/// Base class for layouts. Children are arranged when their position or size is read, or at the end of the frame. A screen can therefore
/// enable a layout, fill it and disable it again one frame later, even if nothing was drawn.
/// </summary>
public abstract class Layout : Component, INeedRect, ILayout
{
	public abstract void Arrange(UIRect own);

	public abstract Vector2 Preferred(UIRect own);

	/// <summary>Changes a setting and marks the layout as outdated if the value is new.</summary>
	protected void Set<T>(ref T setting, T value)
	{
		if (EqualityComparer<T>.Default.Equals(setting, value))
			return;
		setting = value;
		Node?.Rect?.ContentChanged();
	}

	protected internal override void OnEnabled() => Node.Rect!.ContentChanged();

	protected internal override void OnLateUpdate() => Node.Rect!.Arrange();
}
