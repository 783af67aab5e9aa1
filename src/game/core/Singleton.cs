namespace ZT4.Client;

/// <summary>A manager of which there is one, made when it is first asked for.</summary>
public abstract class Singleton<T> where T : Singleton<T>, new()
{
	static readonly Lock access = new();
	static T? instance;

	public static T Instance
	{
		get
		{
			if (instance != null)
				return instance;

			lock (access)
			{
				if (instance == null)
				{
					instance = new();
					instance.Init();
				}
				return instance;
			}
		}
	}

	/// <summary>Runs once, right after the instance can be reached.</summary>
	public virtual void Init()
	{
	}
}
