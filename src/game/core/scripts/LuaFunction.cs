namespace ZT4.Client;

/// <summary>A Lua function that C# code can call.</summary>
public sealed class LuaFunction : LuaValue
{
	internal LuaFunction(LuaEnv env) : base(env)
	{
	}

	/// <summary>Calls the Lua function and ignores its results. All arguments must be strings or integers.</summary>
	public void Call(params object[] arguments)
	{
		Push();
		foreach (var argument in arguments)
			if (argument is string text)
				Env.State.PushString(text);
			else
				Env.State.PushInteger(Convert.ToInt64(argument));
		Env.Check(Env.State.PCall(arguments.Length, 0, 0));
	}
}
