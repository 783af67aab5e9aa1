using System.Diagnostics;
using System.Reflection;

namespace Base;

/// <summary>For work that must not take the rest of a frame with it. What fails in every frame is logged the first time only.</summary>
public static class Fault
{
	const int MaxKnown = 1000;

	static readonly HashSet<(Type Kind, MethodBase? Place, string Words)> known = [];

	/// <param name="where">what was being done, for the log</param>
	public static void Guard(Action work, string where) => Guard(static work => work(), work, where);

	/// <summary>The same for work that needs a value; it makes no garbage.</summary>
	public static void Guard<T>(Action<T> work, T value, string where)
	{
		try
		{
			work(value);
		}
		catch (Exception e)
		{
			Report(e, where);
		}
	}

	/// <summary>Logs it, unless the same method has failed in the same way before.</summary>
	public static void Report(Exception e, string where)
	{
		// Numbers in a message change from frame to frame.
		var fault = (e.GetType(), Place(e), string.Concat(e.Message.Where(static sign => !char.IsDigit(sign))));
		lock (known)
		{
			if (known.Count == MaxKnown)
				known.Clear();
			if (!known.Add(fault))
				return;
		}
		Log.Error(e, where);
	}

	/// <summary>From now on every fault is news again.</summary>
	public static void Reset()
	{
		lock (known)
			known.Clear();
	}

	/// <summary>The innermost method that is not the runtime's.</summary>
	static MethodBase? Place(Exception e) => new StackTrace(e).GetFrames().Select(static frame => frame.GetMethod())
		.FirstOrDefault(static method => method?.DeclaringType?.Namespace?.StartsWith("System", StringComparison.Ordinal) != true);
}
