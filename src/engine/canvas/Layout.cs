using System.Numerics;

namespace Engine;

/// <summary>
/// A layout works when somebody asks for a place or size, and at the latest when the frame ends. So a screen may switch one on,
/// fill it, and switch it off a frame later, whether a window has drawn it meanwhile or not.
/// </summary>
public abstract class Layout : Component, INeedRect, ILayout
{
	public abstract void Arrange(UIRect own);

	public abstract Vector2 Preferred(UIRect own);

	/// <summary>For a setting that changes the result.</summary>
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
