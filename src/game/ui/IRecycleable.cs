namespace ZT4.Client;

/// <summary>An object that can be returned to a pool and reused.</summary>
public interface IRecycleable
{
	void OnReleaseToPool();

	void OnResumeFromPool(object?[] para);
}
