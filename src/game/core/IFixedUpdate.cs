namespace ZT4.Client;

/// <summary>Has work in each logic frame.</summary>
public interface IFixedUpdate
{
	void OnFixedUpdate();
}
