namespace Engine;

/// <summary>Shows a mesh. Overrides by name hold for this renderer only; the mesh is shared.</summary>
public class MeshRenderer : Component
{
	public Mesh? Mesh { get; set; }

	/// <summary>False keeps its bounds and hides its picture.</summary>
	public bool Visible { get; set; } = true;

	/// <summary>Path of the picture on its surface, unless <see cref="Texture"/> is set.</summary>
	public string? TexturePath { get; set; }

	public Texture? Texture { get; set; }

	/// <summary>Tint, with its cover.</summary>
	public Colour Colour { get; set; } = Colour.White;

	/// <summary>0 is lit like everything, 1 shines by itself.</summary>
	public float Glow { get; set; }

	/// <summary>Part of the ground or the stadium: it stands still and is lit more cheaply.</summary>
	public bool Scenery { get; set; }

	/// <summary>Further pictures by name: "eye", "mouth", "paint" of a face and what effects need.</summary>
	public Dictionary<string, Texture> Textures { get; } = [];

	public Dictionary<string, float> Floats { get; } = [];

	public Dictionary<string, Colour> Colours { get; } = [];

	public virtual Bounds WorldBounds => Mesh?.Bounds.In(Node.Matrix) ?? Bounds.None;
}
