namespace ZT4;

/// <summary>A pool that makes its objects itself.</summary>
public sealed class GenericObjectPool<T>(Action<T>? onGet = null, Action<T>? onRelease = null)
	: GenericObjectPoolCustomCreator<T>(static () => new T(), onGet, onRelease) where T : class, new();
