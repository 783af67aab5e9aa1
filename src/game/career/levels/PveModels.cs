using Base;
using Engine;

namespace ZT4.Client;

/// <summary>The things of career levels, by the names that the table of levels gives them.</summary>
public static class PveModels
{
	const string Folder = "GamePlay/PVE/PVE_";

	/// <summary>"player_wall" is called PlayerWall.</summary>
	public static string PathOf(string name) =>
		Folder + string.Concat(name.Split('_', StringSplitOptions.RemoveEmptyEntries).Select(static part => char.ToUpperInvariant(part[0]) + part[1..]));

	/// <summary>Its first movement waits under the name of "move".</summary>
	public const string Move = "move";

	public static Node? Spawn(string name)
	{
		var path = PathOf(name);
		if (ResourceManager.Instance.Load<Node>(ResSetId.Pve, path)?.Copy() is not { } made)
		{
			Log.Error($"Missing model: {path}");
			return null;
		}
		if (ResourceManager.Instance.Load<GlbFile>(ResSetId.Pve, path)?.Clips is [var clip, ..])
			made.GetOrAdd<Animator>().SetClip(Move, clip);
		return made;
	}
}
