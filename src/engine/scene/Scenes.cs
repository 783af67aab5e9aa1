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

	/// <summary>Returns the scene with this name, and loads it from "Scenes/" if necessary. Returns null if the scene doesn't exist.</summary>
	public static Node? Load(string name)
	{
		if (Find(name) is { } existing)
			return existing;
		if (Assets.Spawn("Scenes/" + name) is not { } scene)
			return null;
		scene.Name = name;
		loaded.Add(scene);
		return scene;
	}

	/// <summary>
	/// Starts to read a scene's file in the background. To load the scene, a coroutine must yield the returned value, which waits until the
	/// file has been read.
	/// </summary>
	public static IEnumerator LoadAsync(string name)
	{
		var loadTask = BackgroundWork.Run(() => Assets.Load<Node>("Scenes/" + name));
		return WaitAndLoad();

		IEnumerator WaitAndLoad()
		{
			yield return Wait.Until(() => loadTask.IsCompleted);
			Load(name);
		}
	}

	public static void Unload(string name) => Find(name)?.Destroy();
}
