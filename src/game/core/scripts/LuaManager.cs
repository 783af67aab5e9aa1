using Engine;

namespace ZT4.Client;

/// <summary>Provides the Lua interpreter that all scripted components share.</summary>
public sealed class LuaManager : Singleton<LuaManager>
{
	const float GCInterval = 1;

	float lastGCTime;

	public LuaEnv luaEnv { get; } = new();

	public LuaManager() => PartFunctions.AddTo(luaEnv);

	/// <summary>Runs a step of Lua's garbage collector, at most once per second.</summary>
	public void Tick()
	{
		if (Clock.Now - lastGCTime <= GCInterval)
			return;
		luaEnv.Tick();
		lastGCTime = Clock.Now;
	}
}
