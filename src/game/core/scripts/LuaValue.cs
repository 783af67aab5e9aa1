using KeraLua;

namespace ZT4.Client;

/// <summary>Base class for references to Lua values, which keep the values from being garbage collected.</summary>
public abstract class LuaValue : IDisposable
{
	int handle;

	protected LuaEnv Env { get; }

	/// <summary>Removes the top value from the Lua stack and stores a reference to it.</summary>
	private protected LuaValue(LuaEnv env) => (Env, handle) = (env, env.State.Ref(LuaRegistry.Index));

	internal void Push() => Env.State.RawGetInteger(LuaRegistry.Index, handle);

	public void Dispose()
	{
		if (handle != 0)
			Env.State.Unref(LuaRegistry.Index, handle);
		handle = 0;
	}
}
