using System.Numerics;

namespace Engine;

/// <summary>
/// Base class for layouts. A layout arranges the children of its node when their position or size is read, or at the end of the frame.
/// </summary>
public abstract class Layout : Component, INeedRect, ILayout
{
	public abstract void Arrange(UIRect container);

	public abstract Vector2 Preferred(UIRect container);

	/// <summary>Changes a setting of the layout. If the value is different, the children are arranged again.</summary>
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
