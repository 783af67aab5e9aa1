using System.Numerics;
using System.Text.Json;

namespace Engine;

/// <summary>Gives access to the custom properties ("extras") of a node in a model file.</summary>
public sealed class ModelExtras : Component
{
	public JsonElement Extras { get; set; }

	JsonElement? At(string name, JsonValueKind kind) =>
		Extras.ValueKind == JsonValueKind.Object && Extras.TryGetProperty(name, out var v) && v.ValueKind == kind ? v : null;

	public string? Text(string name) => At(name, JsonValueKind.String)?.GetString();

	public float? Number(string name) => At(name, JsonValueKind.Number)?.GetSingle();

	public bool Flag(string name) => At(name, JsonValueKind.True) != null;

	public float[]? Numbers(string name) =>
		At(name, JsonValueKind.Array) is { } list && list.EnumerateArray().All(v => v.ValueKind == JsonValueKind.Number)
			? [.. list.EnumerateArray().Select(v => v.GetSingle())] : null;

	/// <summary>Reads a list of 2D points. Their x axis is mirrored, as for all coordinates in the model.</summary>
	public Vector2[]? Points(string name) =>
		At(name, JsonValueKind.Array) is { } list && list.EnumerateArray().All(v => v.ValueKind == JsonValueKind.Array)
			? [.. list.EnumerateArray().Select(v => new Vector2(-v[0].GetSingle(), v[1].GetSingle()))] : null;

	/// <summary>Reads a list of 3D points or directions. Their x axis is mirrored, as for all coordinates in the model.</summary>
	public Vector3[]? Vectors(string name) =>
		At(name, JsonValueKind.Array) is { } list && list.EnumerateArray().All(v => v.ValueKind == JsonValueKind.Array && v.GetArrayLength() == 3)
			? [.. list.EnumerateArray().Select(v => new Vector3(-v[0].GetSingle(), v[1].GetSingle(), v[2].GetSingle()))] : null;
}
