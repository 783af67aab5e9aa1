using System.Runtime.CompilerServices;
using System.Text;
using Base;
using KeraLua;

namespace ZT4.Client;

/// <summary>An interpreter for scripts. It opens no files, starts no programs and loads no further code.</summary>
public sealed class LuaEnv : IDisposable
{
	/// <summary>What reaches beyond a script: files, programs, other scripts.</summary>
	static readonly string[] closed = ["dofile", "loadfile", "load", "require", "package", "io", "os", "debug", "coroutine", "utf8"];

	/// <summary>What scripts were given of the game. They hold its number, so nothing lives longer for them.</summary>
	readonly List<WeakReference> objects = [];

	readonly ConditionalWeakTable<object, object> numbers = [];

	/// <summary>The interpreter holds only their addresses.</summary>
	readonly List<KeraLua.LuaFunction> functions = [];

	internal Lua State { get; } = new() { Encoding = Encoding.UTF8 };

	public LuaEnv()
	{
		foreach (var name in closed)
		{
			State.PushNil();
			State.SetGlobal(name);
		}
	}

	/// <summary>The table of all global names.</summary>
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

	/// <summary>Runs a text.</summary>
	/// <param name="chunkName">how errors call it</param>
	/// <param name="environment">where its global names live; null for the common ones</param>
	public void DoString(string text, string chunkName, LuaTable? environment = null)
	{
		Check(State.LoadBuffer(Encoding.UTF8.GetBytes(text), "=" + chunkName, "t"));
		if (environment != null)
		{
			environment.Push();
			// A chunk has one upvalue: its environment.
			State.SetUpValue(-2, 1);
		}
		Check(State.PCall(0, 0, 0));
	}

	/// <summary>Gives scripts a global function. One that fails is logged and returns nil, since no exception may pass through the interpreter.</summary>
	/// <param name="function">gets the arguments as <see cref="LuaTable"/> gives its fields</param>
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
					arguments[i] = Take();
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

	/// <summary>Calls a global function without arguments and takes the table that it gives.</summary>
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

	/// <summary>One step of clearing away what scripts have dropped.</summary>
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
			case LuaValue held: held.Push(); break;
			default: State.PushLightUserData((int)numbers.GetValue(value, NewNumber)); break;
		}
	}

	object NewNumber(object value)
	{
		objects.Add(new(value));
		return objects.Count - 1;
	}

	/// <summary>Takes the value on top of the stack; null for nil and for what the game cannot hold.</summary>
	internal object? Take()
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
