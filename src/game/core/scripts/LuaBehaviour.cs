using Engine;

namespace ZT4.Client;

/// <summary>
/// A component whose behaviour is defined by a Lua script. The script can define the functions Awake, Start, Update and OnDestroy, and
/// accesses the component as "self".
/// </summary>
public class LuaBehaviour : Component
{
	LuaFunction? luaStart, luaUpdate, luaOnDestroy;

	/// <summary>The name of the component's Lua script.</summary>
	public string filePath { get; set; } = "";

	/// <summary>The global variables and functions of the component's Lua script, or null if there is no script.</summary>
	protected LuaTable? scriptEnv { get; private set; }

	/// <summary>Returns the path of the component's Lua script, or an empty string if there is none.</summary>
	protected virtual string GetFilePath() => "";

	protected override void OnCreated()
	{
		if (GetFilePath() is not { Length: > 0 } path)
			return;
		var script = ResourceManager.Instance.Load<string>(path) ?? throw new FileNotFoundException($"No script \"{path}\"");
		var lua = LuaManager.Instance.luaEnv;
		scriptEnv = lua.NewTable();
		using (var global = lua.Global)
			scriptEnv.FallBackTo(global);
		scriptEnv["self"] = this;
		lua.DoString(script, nameof(LuaBehaviour), scriptEnv);
		using var awake = Function("Awake");
		(luaStart, luaUpdate, luaOnDestroy) = (Function("Start"), Function("Update"), Function("OnDestroy"));
		awake?.Call();
	}

	/// <summary>Returns a function that the component's Lua script defines, or null.</summary>
	protected LuaFunction? Function(string name) => scriptEnv?[name] as LuaFunction;

	protected override void OnStarted() => luaStart?.Call();

	protected override void OnUpdate()
	{
		luaUpdate?.Call();
		if (scriptEnv != null)
			LuaManager.Instance.Tick();
	}

	protected override void OnDestroyed()
	{
		if (scriptEnv == null)
			return;
		try
		{
			luaOnDestroy?.Call();
		}
		finally
		{
			foreach (var value in (LuaValue?[])[luaStart, luaUpdate, luaOnDestroy, scriptEnv])
				value?.Dispose();
			scriptEnv = null;
		}
	}
}
