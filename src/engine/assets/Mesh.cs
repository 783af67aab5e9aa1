namespace Engine;

public sealed record Mesh(string Name, MeshPart[] Parts)
{
	public Bounds Bounds => Parts.Aggregate(Engine.Bounds.None, (b, p) => b.With(p.Bounds));
}
