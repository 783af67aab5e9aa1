namespace ZT4.Client;

/// <summary>Rests in a pool instead of being made anew.</summary>
public interface IRecycleable
{
	void OnReleaseToPool();

	void OnResumeFromPool(object?[] para);
}
