using System.Runtime.CompilerServices;
using System.Text;
using Base;
using KeraLua;

namespace ZT4.Client;

/// <summary>Runs Lua scripts in a sandbox, without access to files or other programs.</summary>
public sealed class LuaEnv : IDisposable
{
	/// <summary>Lua functions and libraries that scripts can't use. Most of them could access files, programs or other scripts.</summary>
	static readonly string[] blockedGlobals =
		["dofile", "loadfile", "load", "require", "package", "io", "os", "debug", "coroutine", "utf8"];

	/// <summary>
	/// C# objects that were passed to Lua scripts. Scripts only store an index in this list, so don't remove or reorder its entries.
	/// </summary>
	readonly List<WeakReference> objects = [];

	readonly ConditionalWeakTable<object, object> objectIndices = [];

	/// <summary>Keep these delegates from being garbage collected, because Lua only stores their addresses.</summary>
	readonly List<KeraLua.LuaFunction> functions = [];

	internal Lua State { get; } = new() { Encoding = Encoding.UTF8 };

	public LuaEnv()
	{
		foreach (var name in blockedGlobals)
		{
			State.PushNil();
			State.SetGlobal(name);
		}
	}

	/// <summary>The table with all global variables.</summary>
	public LuaTable Global
	{
		get
		{
			State.PushGlobalTable();
			return new(this);
		}
	}

	public LuaTable NewTable()
	{
		State.NewTable();
		return new(this);
	}

	/// <summary>Runs a Lua script. Throws an exception if the script is invalid or fails.</summary>
	/// <param name="chunkName">The script's name in error messages</param>
	/// <param name="environment">The table for the script's global variables, or null to share them with other scripts</param>
	public void DoString(string text, string chunkName, LuaTable? environment = null)
	{
		Check(State.LoadBuffer(Encoding.UTF8.GetBytes(text), "=" + chunkName, "t"));
		if (environment != null)
		{
			environment.Push();
			State.SetUpValue(-2, 1);
		}
		Check(State.PCall(0, 0, 0));
	}

	/// <summary>
	/// Adds a global function that Lua scripts can call. If the function throws an exception, it's logged and the script receives nil, because
	/// exceptions must not pass through Lua.
	/// </summary>
	public void Register(string name, Func<object?[], object?> function)
	{
		KeraLua.LuaFunction call = _ =>
		{
			object? result = null;
			try
			{
				var arguments = new object?[State.GetTop()];
				for (var i = 0; i < arguments.Length; i++)
				{
					State.PushCopy(i + 1);
					arguments[i] = Pop();
				}
				result = function(arguments);
			}
			catch (Exception e)
			{
				Fault.Report(e, $"Script function {name}");
			}
			Push(result);
			return 1;
		};
		functions.Add(call);
		State.Register(name, call);
	}

	/// <summary>Calls a global Lua function that has no parameters and returns a table.</summary>
	public Dictionary<string, object> CallForTable(string function)
	{
		State.GetGlobal(function);
		Check(State.PCall(0, 1, 0));
		if (!State.IsTable(-1))
		{
			State.Pop(1);
			throw new InvalidDataException($"{function} doesn't return a table");
		}
		using LuaTable table = new(this);
		return table.ToMap();
	}

	/// <summary>Runs one step of Lua's garbage collector.</summary>
	public void Tick() => State.GarbageCollector(LuaGC.Step, 0);

	public void Dispose() => State.Dispose();

	internal void Check(LuaStatus status)
	{
		if (status == LuaStatus.OK)
			return;
		var message = State.ToString(-1, false);
		State.Pop(1);
		throw new InvalidDataException(message);
	}

	internal void Push(object? value)
	{
		switch (value)
		{
			case null: State.PushNil(); break;
			case string text: State.PushString(text); break;
			case bool flag: State.PushBoolean(flag); break;
			case int or uint or long: State.PushInteger(Convert.ToInt64(value)); break;
			case float or double: State.PushNumber(Convert.ToDouble(value)); break;
			case LuaValue luaValue: luaValue.Push(); break;
			default: State.PushLightUserData((int)objectIndices.GetValue(value, AddObject)); break;
		}
	}

	object AddObject(object value)
	{
		objects.Add(new(value));
		return objects.Count - 1;
	}

	/// <summary>
	/// Removes the top value from the Lua stack and returns it. Returns null if the value is nil or has an unsupported type.
	/// </summary>
	internal object? Pop()
	{
		switch (State.Type(-1))
		{
			case LuaType.Table:
				return new LuaTable(this);
			case LuaType.Function:
				return new LuaFunction(this);
		}
		object? value = State.Type(-1) switch
		{
			LuaType.Boolean => State.ToBoolean(-1),
			LuaType.Number when State.IsInteger(-1) => State.ToInteger(-1),
			LuaType.Number => State.ToNumber(-1),
			LuaType.String => State.ToString(-1, false),
			LuaType.LightUserData => objects[(int)State.ToUserData(-1)].Target,
			_ => null,
		};
		State.Pop(1);
		return value;
	}
}
