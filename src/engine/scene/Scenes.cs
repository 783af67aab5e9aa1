using System.Collections;

namespace Engine;

/// <summary>Loads and unloads scenes. Several scenes can be loaded at the same time, each with its own root node.</summary>
public static class Scenes
{
	static readonly List<Node> loaded = [];

	/// <summary>The root nodes of all loaded scenes, in loading order.</summary>
	public static IReadOnlyList<Node> Loaded
	{
		get
		{
			loaded.RemoveAll(static n => n.Gone);
			return loaded;
		}
	}

	public static Node? Find(string name) => Loaded.FirstOrDefault(n => n.Name == name);

	/// <summary>
	/// Returns the scene with this name, and loads it from "Scenes/" if necessary. Returns null if the scene doesn't exist.
	/// </summary>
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

	/// <summary>
	/// Loads a scene without blocking the game: the file is read in the background. A coroutine can yield the returned value to wait until
	/// the scene is loaded.
	/// </summary>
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
