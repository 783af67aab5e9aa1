using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Loads the 3D models for career tasks by their names in the table of career tasks.</summary>
public static class PveModels
{
	const string Folder = "GamePlay/PVE/PVE_";

	public static string GetPath(string name) =>
		Folder + string.Concat(name.Split('_', StringSplitOptions.RemoveEmptyEntries)
			.Select(static part => char.ToUpperInvariant(part[0]) + part[1..]));

	/// <summary>
	/// The name for the first animation in a 3D model's file. For example, an obstacle plays this animation when the ball hits it.
	/// </summary>
	public const string MoveClip = "move";

	public static Node? Spawn(string name)
	{
		var path = GetPath(name);
		if (ResourceManager.Instance.Load<Node>(ResSetId.Pve, path)?.Copy() is not { } model)
		{
			Log.Error($"Missing model: {path}");
			return null;
		}
		if (ResourceManager.Instance.Load<GlbFile>(ResSetId.Pve, path)?.Clips is [var clip, ..])
			model.GetOrAdd<Animator>().SetClip(MoveClip, clip);
		return model;
	}
}
