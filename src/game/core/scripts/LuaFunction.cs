namespace ZT4.Client;

/// <summary>A script's function.</summary>
public sealed class LuaFunction : LuaValue
{
	internal LuaFunction(LuaEnv env) : base(env)
	{
	}

	public void Call()
	{
		Push();
		Env.Check(Env.State.PCall(0, 0, 0));
	}
}
