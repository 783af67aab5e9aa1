namespace Engine;

/// <summary>Draws a mesh. The mesh can be shared, but colours and textures set here only affect this renderer.</summary>
public class MeshRenderer : Component
{
	public Mesh? Mesh { get; set; }

	/// <summary>Whether the mesh is drawn. An invisible mesh still has bounds.</summary>
	public bool Visible { get; set; } = true;

	/// <summary>The path of the texture. Ignored if <see cref="Texture"/> is set.</summary>
	public string? TexturePath { get; set; }

	public Texture? Texture { get; set; }

	/// <summary>The tint colour of the mesh. Its alpha value sets the opacity.</summary>
	public Colour Colour { get; set; } = Colour.White;

	/// <summary>How much the mesh glows, from 0 (only lit by the stadium) to 1 (full brightness).</summary>
	public float Glow { get; set; }

	/// <summary>Whether the object is part of the pitch or the stadium. These objects don't move, and their lighting is simpler.</summary>
	public bool Scenery { get; set; }

	/// <summary>Additional textures by name. Faces use "eye", "mouth" and "paint".</summary>
	public Dictionary<string, Texture> Textures { get; } = [];

	public Dictionary<string, float> Floats { get; } = [];

	public Dictionary<string, Colour> Colours { get; } = [];

	public virtual Bounds WorldBounds => Mesh?.Bounds.In(Node.Matrix) ?? Bounds.None;
}
