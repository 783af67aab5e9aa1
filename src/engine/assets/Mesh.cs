namespace Engine;

public sealed record Mesh(string Name, MeshPart[] Parts)
{
	/// <summary>A simpler version of this mesh for distant objects, or null if there is none.</summary>
	public Mesh? Distant { get; set; }

	public Bounds Bounds
	{
		get
		{
			var all = Bounds.None;
			foreach (var part in Parts)
				all = all.With(part.Bounds);
			return all;
		}
	}
}
