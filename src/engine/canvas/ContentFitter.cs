/*
 * Sets a rectangle's size to its preferred size, separately for each direction, and reports no
 * preferred size itself.
 */
using System.Numerics;

namespace Engine;

/// <summary>Resizes its node to fit the content.</summary>
public sealed class ContentFitter : Layout
{
	public bool Width { get; set => Set(ref field, value); }

	public bool Height { get; set => Set(ref field, value); } = true;

	public override void Arrange(UIRect container)
	{
		var preferred = container.Preferred;
		// With the default flags, a 300 × 50 rectangle that prefers 200 × 80 becomes 300 × 80.
		container.Size = new(Width ? preferred.X : container.Size.X, Height ? preferred.Y : container.Size.Y);
	}

	public override Vector2 Preferred(UIRect container) => Vector2.Zero;
}
