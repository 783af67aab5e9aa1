using Engine;

namespace ZT4.Client;

/// <summary>The interpreter that all scripted components share.</summary>
public sealed class LuaManager : Singleton<LuaManager>
{
	const float GCInterval = 1;

	float lastGCTime;

	public LuaEnv luaEnv { get; } = new();

	public LuaManager() => PartFunctions.AddTo(luaEnv);

	/// <summary>Clears up, at most once a second however many components ask.</summary>
	public void Tick()
	{
		if (Clock.Now - lastGCTime <= GCInterval)
			return;
		luaEnv.Tick();
		lastGCTime = Clock.Now;
	}
}
