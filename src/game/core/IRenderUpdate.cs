namespace ZT4.Client;

/// <summary>Has work in each rendered frame.</summary>
public interface IRenderUpdate
{
	void OnRenderUpdate();
}
