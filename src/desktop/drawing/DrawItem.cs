using System.Numerics;
using Engine;

namespace Desktop;

/// <summary>A mesh part to draw in the current frame.</summary>
/// <param name="PoseOffset">The index of the part's animated vertices in the render queue, or -1 if the part has no bones</param>
readonly record struct DrawItem(MeshRenderer Renderer, MeshPart Part, Matrix4x4 WorldMatrix, Bounds Bounds, int PoseOffset = -1)
{
	public SceneryKind Kind { get; } = SceneryKinds.Of(Part);

	public Colour Colour => Part.Colour * Renderer.Colour;

	public bool IsTransparent => Colour.A < 1;

	/// <summary>Whether the object is a transparent glow, such as the keeper's after-images. Objects behind a glow stay visible.</summary>
	public bool IsGlow => IsTransparent && Renderer.Glow >= 1;
}
