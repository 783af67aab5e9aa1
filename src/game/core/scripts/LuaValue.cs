using KeraLua;

namespace ZT4.Client;

/// <summary>Holds something that lives in the interpreter until it is disposed.</summary>
public abstract class LuaValue : IDisposable
{
	int handle;

	protected LuaEnv Env { get; }

	/// <summary>Takes the value on top of the stack.</summary>
	private protected LuaValue(LuaEnv env) => (Env, handle) = (env, env.State.Ref(LuaRegistry.Index));

	internal void Push() => Env.State.RawGetInteger(LuaRegistry.Index, handle);

	public void Dispose()
	{
		if (handle != 0)
			Env.State.Unref(LuaRegistry.Index, handle);
		handle = 0;
	}
}
