using System.Numerics;
using Engine;

namespace Desktop;

/// <summary>A part of a mesh at its position in the current frame.</summary>
/// <param name="PoseOffset">The index of its animated vertices in the render queue, or -1 if it has no bones</param>
readonly record struct DrawItem(MeshRenderer Renderer, MeshPart Part, Matrix4x4 At, Bounds Bounds, int PoseOffset = -1)
{
	public SceneryKind Kind { get; } = SceneryKinds.Of(Part);

	public Colour Colour => Part.Colour * Renderer.Colour;

	public bool SeeThrough => Colour.A < 1;

	/// <summary>Whether the object consists only of light, like the keeper's after-images. It hides nothing and casts no shadow.</summary>
	public bool Ghost => SeeThrough && Renderer.Glow >= 1;
}
