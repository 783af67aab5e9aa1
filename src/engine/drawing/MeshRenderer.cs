namespace Engine;

/// <summary>Draws a mesh. Several renderers can share the same mesh and draw it with different colours and textures.</summary>
public class MeshRenderer : Component
{
	public Mesh? Mesh { get; set; }

	/// <summary>Whether the mesh is drawn. Its bounding box is available even if the mesh is invisible.</summary>
	public bool Visible { get; set; } = true;

	/// <summary>The path of the mesh's texture. Ignored if <see cref="Texture"/> is set.</summary>
	public string? TexturePath { get; set; }

	public Texture? Texture { get; set; }

	/// <summary>The tint colour of the mesh. Its alpha value sets the opacity.</summary>
	public Colour Colour { get; set; } = Colour.White;

	/// <summary>How brightly the mesh glows on its own, from 0 (only lit by the stadium) to 1 (full brightness).</summary>
	public float Glow { get; set; }

	/// <summary>Whether the mesh is part of the stadium, including the pitch and the goal.</summary>
	public bool IsScenery { get; set; }

	/// <summary>
	/// The additional textures of the mesh, by name. For example, a player's face has the textures "eye", "mouth" and "paint".
	/// </summary>
	public Dictionary<string, Texture> Textures { get; } = [];

	public Dictionary<string, float> Floats { get; } = [];

	public Dictionary<string, Colour> Colours { get; } = [];

	public virtual Bounds WorldBounds => Mesh?.Bounds.Transform(Node.Matrix) ?? Bounds.None;
}
