namespace ZT4.Client;

/// <summary>A manager of which there is one, made when it is first asked for.</summary>
public abstract class Singleton<T> where T : Singleton<T>, new()
{
	static readonly Lock access = new();
	static T? instance;
	static volatile bool ready;

	public static T Instance
	{
		get
		{
			if (ready)
				return instance!;

			lock (access)
			{
				if (instance == null)
				{
					Managers.CheckStartOrder(typeof(T));
					instance = new();
					Singletons.Register(Reset);
					instance.Init();
					ready = true;
				}
				return instance;
			}
		}
	}

	static void Reset()
	{
		lock (access)
			(ready, instance) = (false, null);
	}

	/// <summary>Runs once. The instance can already be reached; other threads wait until it is done.</summary>
	public virtual void Init()
	{
	}
}
