using System.Collections;

namespace Engine;

/// <summary>Loads and unloads scenes. Several scenes can be loaded at the same time, each below its own root node.</summary>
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
	/// Loads the scene file with this name from "Scenes/", unless it's already loaded. Returns null if there is no such file.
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

	/// <summary>Reads a scene file in the background, then adds the scene. A coroutine can yield the result to wait for it.</summary>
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
