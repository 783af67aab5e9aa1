using KeraLua;

namespace ZT4.Client;

/// <summary>A Lua table that C# code can read and change.</summary>
public sealed class LuaTable : LuaValue
{
	internal LuaTable(LuaEnv env) : base(env)
	{
	}

	/// <summary>Gets or sets a field of the Lua table. Numbers are always read as long or double, and missing fields as null.</summary>
	public object? this[string key]
	{
		get
		{
			Push();
			Env.State.GetField(-1, key);
			Env.State.Remove(-2);
			return Env.Pop();
		}
		set
		{
			Push();
			Env.Push(value);
			Env.State.SetField(-2, key);
			Env.State.Pop(1);
		}
	}

	/// <summary>Sets a fallback table for keys that this Lua table doesn't contain.</summary>
	public void FallBackTo(LuaTable other)
	{
		Push();
		Env.State.NewTable();
		other.Push();
		Env.State.SetField(-2, "__index");
		Env.State.SetMetaTable(-2);
		Env.State.Pop(1);
	}

	/// <summary>Returns all entries of the Lua table that have a string as their key.</summary>
	public Dictionary<string, object> ToMap()
	{
		Dictionary<string, object> map = [];
		Push();
		for (Env.State.PushNil(); Env.State.Next(-2);)
			if (Env.State.Type(-2) != LuaType.String)
				Env.State.Pop(1);
			else if (Env.State.ToString(-2, false) is var key && Env.Pop() is { } value)
				map[key] = value;
		Env.State.Pop(1);
		return map;
	}

	/// <summary>Returns all strings in a Lua table that is used as a list.</summary>
	public List<string> ToList()
	{
		List<string> list = [];
		Push();
		for (var i = 1; i <= Env.State.RawLen(-1); i++)
		{
			Env.State.RawGetInteger(-1, i);
			list.Add(Env.State.ToString(-1, false));
			Env.State.Pop(1);
		}
		Env.State.Pop(1);
		return list;
	}
}
