using System.Collections;

namespace Engine;

/// <summary>Whole scenes that stand side by side in the world, each below a root of its own name.</summary>
public static class Scenes
{
	static readonly List<Node> loaded = [];
	static readonly List<Task> tasks = [];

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
		var reading = Task.Run(() => Assets.Load<Node>("Scenes/" + name));
		tasks.RemoveAll(static t => t.IsCompleted);
		tasks.Add(reading);
		return Stand();

		IEnumerator Stand()
		{
			yield return Wait.Until(() => reading.IsCompleted);
			Load(name);
		}
	}

	/// <summary>Waits until everything that is being read is there. Tests, whose clock is not the machine's, do it before each frame.</summary>
	public static void Finish()
	{
		Task.WaitAll(tasks);
		tasks.Clear();
	}

	public static void Unload(string name) => Find(name)?.Destroy();
}
