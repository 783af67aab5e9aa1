using Engine;

namespace ZT4.Client;

/// <summary>A manager that must be a component: the one that stands in a scene, else one on a node of its own.</summary>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>, new()
{
	static T? instance;

	/// <summary>Main thread only while there is none yet.</summary>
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

	/// <summary>Runs once on an instance that was made for want of one.</summary>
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
