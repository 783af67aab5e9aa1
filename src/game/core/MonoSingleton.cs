using Engine;

namespace ZT4.Client;

/// <summary>
/// Base class for managers that are components and exist only once. If the scene doesn't contain the manager, it's created on first use.
/// </summary>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>, new()
{
	static T? instance;

	/// <summary>The shared instance, which must first be accessed on the main thread.</summary>
	public static T Instance
	{
		get
		{
			if (instance.Live() is { } living)
				return living;

			instance = World.All<T>().FirstOrDefault(c => !c.Gone);
			if (instance == null)
			{
				instance = Node.Create($"[Singleton]{typeof(T).Name}").GetOrAdd<T>();
				instance.Initial();
			}
			return instance;
		}
	}

	/// <summary>Initialises the manager if it was created in code, but not if it was loaded with a scene.</summary>
	protected virtual void Initial()
	{
	}

	protected override void OnCreated()
	{
		if (instance.Live() == null)
			instance = (T)this;
	}

	protected override void OnQuit() => instance = null;
}
