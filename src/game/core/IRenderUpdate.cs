namespace ZT4.Client;

/// <summary>Implemented by objects that are updated in each rendered frame.</summary>
public interface IRenderUpdate
{
	void OnRenderUpdate();
}
