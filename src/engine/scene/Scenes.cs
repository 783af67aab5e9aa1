using System.Collections;

namespace Engine;

/// <summary>Whole scenes that stand side by side in the world, each below a root of its own name.</summary>
public static class Scenes
{
	static readonly List<Node> loaded = [];

	/// <summary>The roots, in the order in which they were loaded.</summary>
	public static IReadOnlyList<Node> Loaded
	{
		get
		{
			loaded.RemoveAll(static n => n.Gone);
			return loaded;
		}
	}

	public static Node? Find(string name) => Loaded.FirstOrDefault(n => n.Name == name);

	/// <summary>The scene of the file "Scenes/" + name; null when there is none.</summary>
	public static Node? Load(string name)
	{
		if (Find(name) is { } there)
			return there;
		if (Assets.Spawn("Scenes/" + name) is not { } scene)
			return null;
		scene.Name = name;
		loaded.Add(scene);
		return scene;
	}

	/// <summary>Reads the file beside the game. A routine that yields what this gives goes on when the scene stands, or is known to be missing.</summary>
	public static IEnumerator LoadAsync(string name)
	{
		var reading = BackgroundWork.Run(() => Assets.Load<Node>("Scenes/" + name));
		return Stand();

		IEnumerator Stand()
		{
			yield return Wait.Until(() => reading.IsCompleted);
			Load(name);
		}
	}

	public static void Unload(string name) => Find(name)?.Destroy();
}
