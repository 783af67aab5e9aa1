/*
 * Turns the custom properties of a model node into its tag, layer, renderer, collider and camera.
 * GlbFile.Build calls Add once per node, before the nodes are attached to each other. The
 * properties are stored on the node as a ModelExtras component, through which the rest is read;
 * without them, a node can still get a renderer and a collider from its mesh.
 */
using System.Text.Json;

namespace Engine;

/// <summary>Adds components to the nodes of a model, based on the custom properties in the model file.</summary>
static class GlbParts
{
	public static void Add(Node node, GlbFile.FileNode fileNode, Mesh? mesh)
	{
		var json = fileNode.Extras.ValueKind == JsonValueKind.Object ? fileNode.Extras : default;
		if (json.ValueKind == JsonValueKind.Object)
			node.Add(new ModelExtras { Extras = json });
		var extras = node.Get<ModelExtras>();
		if (extras?.Text("tag") is { } tag)
			node.Tag = tag;
		// Set the layer before calling AddCollider, which checks it.
		if (extras?.Text("layer") is { } layer)
			node.Layer = layer;
		if (mesh != null)
		{
			MeshRenderer renderer = mesh.Parts.Any(p => p.Joints != null) ? new SkinnedRenderer() : new MeshRenderer();
			renderer.Mesh = mesh;
			renderer.Visible = extras?.Flag("hidden") != true;
			renderer.TexturePath = extras?.Text("texture");
			renderer.Glow = extras?.Number("glow") ?? 0;
			node.Add(renderer);
		}
		AddCollider(node, extras, mesh);
		// The camera starts disabled, so adding a model doesn't switch the view.
		if (extras?.Number("fov") is { } fov && !node.Name.StartsWith("Dummy"))
			node.Add(new Camera { FieldOfView = fov, Enabled = false });
	}

	static void AddCollider(Node node, ModelExtras? extras, Mesh? mesh)
	{
		var trigger = extras?.Flag("trigger") == true;
		// The first match wins, so a node gets at most one collider here. A box without exactly
		// three numbers, or an outline of fewer than three points, falls through to the next case.
		if (extras?.Numbers("box") is [var x, var y, var z])
			node.Add(new Collider { Size = new(x, y, z), Trigger = trigger });
		else if (extras?.Points("outline") is { Length: > 2 } outline)
			node.Add(new Collider { Shape = ColliderShape.Outline, Outline = outline, Trigger = trigger });
		else if (extras?.Number("radius") is { } radius)
			node.Add(new Collider { Shape = ColliderShape.Sphere, Radius = radius, Trigger = trigger });
		else if (mesh != null && (node.Name is "Floor" or "GoalPlane"
			|| node.Name.StartsWith("col", StringComparison.OrdinalIgnoreCase) || node.Layer == "GoalCollision"))
		{
			var bounds = mesh.Bounds;
			node.Add(new Collider { Center = bounds.Center, Size = bounds.Size, Trigger = trigger });
		}
	}
}
