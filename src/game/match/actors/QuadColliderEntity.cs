using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// An entity with flat collision shapes that move with its animations. The shapes are invisible meshes in the entity's model.
/// </summary>
public class QuadColliderEntity : Entity
{
	readonly List<Node> nodes = [];
	readonly List<Polygon2D> outlines = [];
	protected bool colliderDirty = true;

	public override Etype GetEntityType() => Etype.None;

	protected override void OnCreated()
	{
		base.OnCreated();
		Steup();
	}

	/// <summary>Finds the collision meshes and makes them invisible.</summary>
	public void Steup()
	{
		nodes.Clear();
		outlines.Clear();
		foreach (var node in CoordinateSysExt.GetChilds(Node, static n => n.Name.StartsWith("col_", StringComparison.Ordinal)) ?? [])
		{
			nodes.Add(node);
			outlines.Add(new());
			node.Active = true;
			if (node.Get<MeshRenderer>() is { } renderer)
				renderer.Visible = false;
		}
		colliderDirty = false;
	}

	/// <summary>Moves the flat collision shapes to match the current pose of the animation.</summary>
	public void CollideCollider()
	{
		if (colliderDirty)
			Steup();
		for (var i = 0; i < nodes.Count; i++)
		{
			var outline = outlines[i];
			outline.Name = nodes[i].Name;
			outline.rect.Clear();
			outline.rect.Add(MathF.Round(nodes[i].GetPosition().X));
			if (nodes[i].Get<MeshRenderer>()?.Mesh is not { } mesh)
				continue;
			foreach (var part in mesh.Parts)
				foreach (var corner in part.Positions)
				{
					var pitchPosition = CoordinateSysExt.ToMyVector3(nodes[i].ToWorld(corner));
					outline.rect.Add(MathF.Round(pitchPosition.Y));
					outline.rect.Add(MathF.Round(pitchPosition.Z));
				}
		}
	}

	public override List<Polygon2D> GetAllPolygonColliders()
	{
		CollideCollider();
		return outlines;
	}
}
