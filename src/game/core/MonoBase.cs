using Engine;

namespace ZT4.Client;

/// <summary>A component that is updated by the game loop instead of the scene.</summary>
public abstract class MonoBase : Component, IFixedUpdate
{
	/// <summary>Called in each rendered frame.</summary>
	public virtual void OnRenderUpdate()
	{
	}

	/// <summary>Called in each logic frame.</summary>
	public virtual void OnFixedUpdate()
	{
	}
}
