using System.Numerics;
using Engine;

namespace Desktop;

/// <summary>One part of a renderer's mesh, where it is shown in this frame.</summary>
/// <param name="PoseOffset">where the stage keeps its corners if bones move them, else -1</param>
readonly record struct DrawItem(MeshRenderer Renderer, MeshPart Part, Matrix4x4 At, Bounds Bounds, int PoseOffset = -1)
{
	public SceneryKind Kind { get; } = SceneryKinds.Of(Part);

	public Colour Colour => Part.Colour * Renderer.Colour;

	public bool SeeThrough => Colour.A < 1;

	/// <summary>Mere light, like the after-image of a keeper: it hides nothing and throws no shadow.</summary>
	public bool Ghost => SeeThrough && Renderer.Glow >= 1;
}
