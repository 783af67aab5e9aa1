namespace Engine;

public sealed record Mesh(string Name, MeshPart[] Parts)
{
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
