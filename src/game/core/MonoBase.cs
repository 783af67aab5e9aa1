using Engine;

namespace ZT4.Client;

/// <summary>A component that the game steps itself: whoever owns it calls the two hooks.</summary>
public abstract class MonoBase : Component, IFixedUpdate
{
	/// <summary>Once a rendered frame.</summary>
	public virtual void OnRenderUpdate()
	{
	}

	/// <summary>Once a logic frame.</summary>
	public virtual void OnFixedUpdate()
	{
	}
}
