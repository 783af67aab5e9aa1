using System.Numerics;

namespace Engine;

/// <summary>Gives its node the size that the content would like.</summary>
public sealed class ContentFitter : Component, INeedRect, ILayout
{
	public bool Width { get; set; }

	public bool Height { get; set; } = true;

	public void Arrange(UIRect own)
	{
		var wish = own.Preferred;
		own.Size = new(Width ? wish.X : own.Size.X, Height ? wish.Y : own.Size.Y);
	}

	public Vector2 Preferred(UIRect own) => Vector2.Zero;
}
