using System.Numerics;
using Engine;

namespace ZT4.Client;

// Finds the collision shapes in the nodes below the entity and updates their positions.
partial class Entity
{
	readonly List<Polygon2D> polygons = [];
	readonly List<Sphere> spheres = [];
	protected readonly List<Box> boxes = [];
	List<Node>? polygonNodes, boxNodes;

	/// <summary>Returns the flat collision shapes, one for each of the entity's nodes whose name contains "col" in lower case.</summary>
	public virtual List<Polygon2D> GetAllPolygonColliders()
	{
		if (polygonNodes == null)
		{
			polygonNodes = CoordinateSysExt.GetChilds(Node, static n => n.Name.Contains("col")) ?? [];
			foreach (var _ in polygonNodes)
				polygons.Add(new());
		}
		for (var i = 0; i < polygonNodes.Count; i++)
			TransformToSolidColRect(polygonNodes[i], polygonNodes[i].Name, i);
		return polygons;
	}

	/// <summary>Moves a flat collision shape to the current position of its node.</summary>
	public void TransformToSolidColRect(Node child, string name, int index)
	{
		if (child.Get<Collider>() is not { } collider)
			return;

		var polygon = polygons[index];
		polygon.Name = name;
		polygon.IsTrigger = collider.Trigger;
		polygon.rect.Clear();
		polygon.rect.Add(CoordinateSysExt.GetPosition(child).X);
		if (collider.Shape == ColliderShape.Outline)
			foreach (var corner in collider.Outline)
				Add(corner.X, corner.Y);
		else if (collider.Shape == ColliderShape.Box)
		{
			Vector3 centre = collider.Center, halfSize = collider.Size / 2;
			Add(centre.X - halfSize.X, centre.Y + halfSize.Y);
			Add(centre.X + halfSize.X, centre.Y + halfSize.Y);
			Add(centre.X + halfSize.X, centre.Y - halfSize.Y);
			Add(centre.X - halfSize.X, centre.Y - halfSize.Y);
		}

		void Add(float x, float y)
		{
			var corner = CoordinateSysExt.ToMyVector3(child.ToWorld(new(x, y, 0)));
			polygon.rect.Add(corner.Y);
			polygon.rect.Add(corner.Z);
		}
	}

	/// <summary>
	/// Finds the entity's flat collision shapes again. Call this after replacing a part of the entity's model, for example when a career level
	/// uses a different goal.
	/// </summary>
	public void RefreshCollider()
	{
		polygons.Clear();
		polygonNodes = null;
	}

	/// <summary>
	/// Returns the collision boxes, one for each of the entity's nodes whose name starts with "Col". The scale of the node is the size of the
	/// box.
	/// </summary>
	public virtual List<Box> GetAllBoxColliders()
	{
		if (boxNodes == null)
		{
			boxNodes = CoordinateSysExt.GetChilds(Node, static n => n.Name.StartsWith("Col", StringComparison.Ordinal));
			if (boxNodes == null)
				return boxes;
			while (boxes.Count < boxNodes.Count)
				boxes.Add(new());
		}
		for (var i = 0; i < boxNodes.Count; i++)
		{
			boxes[i].Center = boxNodes[i].Position;
			boxes[i].Rotation = boxNodes[i].Rotation;
			boxes[i].Extends = boxNodes[i].Scale / 2;
		}
		return boxes;
	}

	public virtual List<Sphere> GetAllSphereColliders() => spheres;
}
