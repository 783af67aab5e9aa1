namespace ZT4.Client;

/// <summary>Implemented by objects that are updated in each logic frame.</summary>
public interface IFixedUpdate
{
	void OnFixedUpdate();
}
