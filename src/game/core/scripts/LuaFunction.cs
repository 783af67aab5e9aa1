namespace ZT4.Client;

/// <summary>A script's function.</summary>
public sealed class LuaFunction : LuaValue
{
	internal LuaFunction(LuaEnv env) : base(env)
	{
	}

	/// <param name="arguments">texts and whole numbers</param>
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
