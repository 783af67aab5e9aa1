namespace ZT4.Client;

/// <summary>Base class for managers that exist only once and are created on first use.</summary>
public abstract class Singleton<T> where T : Singleton<T>, new()
{
	static readonly Lock access = new();
	static T? instance;
	static volatile bool isReady;

	public static T Instance
	{
		get
		{
			if (isReady)
				return instance!;

			lock (access)
			{
				if (instance == null)
				{
					Managers.CheckStartOrder(typeof(T));
					instance = new();
					Singletons.Register(Reset);
					instance.Init();
					isReady = true;
				}
				return instance;
			}
		}
	}

	static void Reset()
	{
		lock (access)
			(isReady, instance) = (false, null);
	}

	/// <summary>Initialises the manager when it's first used. Other threads that need the manager wait until this method returns.</summary>
	public virtual void Init()
	{
	}
}
