using System.Text.Json;

namespace Engine;

/// <summary>Adds components to the nodes of a model, based on the custom properties in the model file.</summary>
static class GlbParts
{
	public static void Add(Node node, GlbFile.FileNode fileNode, Mesh? mesh)
	{
		var extras = fileNode.Extras.ValueKind == JsonValueKind.Object ? fileNode.Extras : default;
		if (extras.ValueKind == JsonValueKind.Object)
			node.Add(new ModelExtras { Extras = extras });
		var facts = node.Get<ModelExtras>();
		if (facts?.Text("tag") is { } tag)
			node.Tag = tag;
		if (facts?.Text("layer") is { } layer)
			node.Layer = layer;
		if (mesh != null)
		{
			MeshRenderer renderer = mesh.Parts.Any(p => p.Joints != null) ? new SkinnedRenderer() : new MeshRenderer();
			renderer.Mesh = mesh;
			renderer.Visible = facts?.Flag("hidden") != true;
			renderer.TexturePath = facts?.Text("texture");
			renderer.Glow = facts?.Number("glow") ?? 0;
			node.Add(renderer);
		}
		AddCollider(node, facts, mesh);
		if (facts?.Number("fov") is { } fov && !node.Name.StartsWith("Dummy"))
			node.Add(new Camera { FieldOfView = fov, Enabled = false });
	}

	static void AddCollider(Node node, ModelExtras? facts, Mesh? mesh)
	{
		var trigger = facts?.Flag("trigger") == true;
		if (facts?.Numbers("box") is [var x, var y, var z])
			node.Add(new Collider { Size = new(x, y, z), Trigger = trigger });
		else if (facts?.Points("outline") is { Length: > 2 } outline)
			node.Add(new Collider { Shape = ColliderShape.Outline, Outline = outline, Trigger = trigger });
		else if (facts?.Number("radius") is { } radius)
			node.Add(new Collider { Shape = ColliderShape.Sphere, Radius = radius, Trigger = trigger });
		else if (mesh != null && (node.Name is "Floor" or "GoalPlane"
			|| node.Name.StartsWith("col", StringComparison.OrdinalIgnoreCase) || node.Layer == "GoalCollision"))
		{
			var bounds = mesh.Bounds;
			node.Add(new Collider { Center = bounds.Center, Size = bounds.Size, Trigger = trigger });
		}
	}
}
