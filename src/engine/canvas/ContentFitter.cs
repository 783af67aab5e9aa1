using System.Numerics;

namespace Engine;

/// <summary>Resizes its node to fit the content.</summary>
public sealed class ContentFitter : Layout
{
	public bool Width { get; set => Set(ref field, value); }

	public bool Height { get; set => Set(ref field, value); } = true;

	public override void Arrange(UIRect own)
	{
		var wish = own.Preferred;
		own.Size = new(Width ? wish.X : own.Size.X, Height ? wish.Y : own.Size.Y);
	}

	public override Vector2 Preferred(UIRect own) => Vector2.Zero;
}
