namespace Engine;

public sealed record Mesh(string Name, MeshPart[] Parts)
{
	/// <summary>A simpler version of this mesh for distant objects, or null if there is none.</summary>
	public Mesh? Distant { get; set; }

	public Bounds Bounds
	{
		get
		{
			var bounds = Bounds.None;
			foreach (var part in Parts)
				bounds = bounds.With(part.Bounds);
			return bounds;
		}
	}
}
