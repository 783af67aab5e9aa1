using System.Diagnostics;
using System.Reflection;

namespace Base;

/// <summary>
/// Catches and logs exceptions, so that one failing component can't stop the whole frame. Repeated exceptions are logged only once.
/// </summary>
public static class Fault
{
	const int MaxReported = 1000;

	static readonly HashSet<(Type Type, MethodBase? Cause, string Message)> reported = [];

	/// <param name="where">What the code was doing, for the log</param>
	public static void Guard(Action work, string where) => Guard(static work => work(), work, where);

	/// <summary>Runs an action and logs any exception. With a static lambda and a separate argument, the call allocates no memory.</summary>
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

	/// <summary>Logs an exception, unless the same exception from the same method was already logged.</summary>
	public static void Report(Exception e, string where)
	{
		// Ignore numbers when comparing error messages, because the same error often contains different numbers in each frame.
		var fault = (e.GetType(), FindCause(e), string.Concat(e.Message.Where(static c => !char.IsDigit(c))));
		lock (reported)
		{
			if (reported.Count == MaxReported)
				reported.Clear();
			if (!reported.Add(fault))
				return;
		}
		Log.Error(e, where);
	}

	/// <summary>Forgets which exceptions have been logged, so that they are logged again if they recur.</summary>
	public static void Reset()
	{
		lock (reported)
			reported.Clear();
	}

	/// <summary>Returns the method that caused an exception, ignoring the methods of .NET.</summary>
	static MethodBase? FindCause(Exception e) => new StackTrace(e).GetFrames().Select(static frame => frame.GetMethod())
		.FirstOrDefault(static method => method?.DeclaringType?.Namespace?.StartsWith("System", StringComparison.Ordinal) != true);
}
