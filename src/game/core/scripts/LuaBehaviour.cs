using Engine;

namespace ZT4.Client;

/// <summary>
/// A component whose behaviour is a script: it defines any of Awake, Start, Update and OnDestroy, in names of its own, and
/// finds this component as "self".
/// </summary>
public class LuaBehaviour : Component
{
	LuaFunction? luaStart, luaUpdate, luaOnDestroy;

	/// <summary>The script's name, from which subclasses make its path.</summary>
	public string filePath { get; set; } = "";

	/// <summary>What the script has defined; null when there is none.</summary>
	protected LuaTable? scriptEnv { get; private set; }

	/// <summary>Where the script lies; empty for none.</summary>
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

	/// <summary>One of the script's own functions; null when it has none of that name.</summary>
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
			foreach (var held in (LuaValue?[])[luaStart, luaUpdate, luaOnDestroy, scriptEnv])
				held?.Dispose();
			scriptEnv = null;
		}
	}
}
