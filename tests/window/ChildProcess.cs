using System.Collections.Concurrent;
using System.Diagnostics;

namespace Tests;

/// <summary>Another program that a test has started. It ends with the test's process, however that ends.</summary>
sealed class ChildProcess : IDisposable
{
	/// <summary>Only something broken takes this long, also on a machine that is very busy.</summary>
	public static readonly TimeSpan Timeout = TimeSpan.FromMinutes(4);

	/// <summary>The shell becomes the program; a guard beside it hands on the input, and ends it with that unless it is gone already.</summary>
	const string Guarded = """exec "$@" < <(exec 2>/dev/null; cat; read -r _ _ _ parent _ </proc/self/stat; [ "$parent" = $$ ] && kill $$)""";

	readonly Process process;
	readonly BlockingCollection<string> output = [];
	readonly ConcurrentQueue<string> log = [];
	readonly Thread[] readers;

	/// <param name="environment">such as "DISPLAY=:5"</param>
	public ChildProcess(string[] environment, params string[] command)
	{
		process = Process.Start(new ProcessStartInfo("bash", ["-c", Guarded, "guard", "env", .. environment, .. command])
		{
			RedirectStandardInput = true,
			RedirectStandardOutput = true,
			RedirectStandardError = true,
		})!;
		readers = [Read(process.StandardOutput, output.Add, output.CompleteAdding), Read(process.StandardError, log.Enqueue)];
	}

	// Threads of their own: the pool's may all be busy with waiting tests.
	static Thread Read(StreamReader from, Action<string> take, Action? atEnd = null)
	{
		var thread = new Thread(() =>
		{
			while (from.ReadLine() is { } line)
				take(line);
			atEnd?.Invoke();
		})
		{ IsBackground = true };
		thread.Start();
		return thread;
	}

	/// <summary>One of the project's programs, built beside the tests in the same configuration.</summary>
	public static string Built(string project, string name) =>
		Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "..", "..", project, new DirectoryInfo(AppContext.BaseDirectory).Name, name));

	/// <summary>The lines of its standard error so far.</summary>
	public IReadOnlyCollection<string> Log => log;

	/// <summary>How it ended and what it said last, which scripts do on their standard output.</summary>
	public string Diagnostics => $"{(process.HasExited ? $"It has ended with code {process.ExitCode}. " : "")}Its log:\n{string.Join('\n', output.Concat(log).TakeLast(60))}";

	public void SendLine(string line)
	{
		try
		{
			process.StandardInput.WriteLine(line);
		}
		catch (IOException)
		{
			// It has ended; who waits for its answer is told why.
		}
	}

	public string ReadLine()
	{
		if (output.TryTake(out var line, Timeout))
			return line;
		if (output.IsCompleted)
			WaitForEnd();
		throw new Xunit.Sdk.XunitException($"The program does not answer. {Diagnostics}");
	}

	/// <returns>its exit code</returns>
	public int WaitForEnd()
	{
		Assert.True(process.WaitForExit(Timeout), $"The program does not end. {Diagnostics}");
		foreach (var reader in readers)
			reader.Join(Timeout);
		return process.ExitCode;
	}

	/// <summary>Holds it still while something is done.</summary>
	public void Freeze(Action meanwhile)
	{
		Signal("STOP");
		try
		{
			meanwhile();
		}
		finally
		{
			Signal("CONT");
		}
	}

	void Signal(string name)
	{
		using var kill = Process.Start("bash", ["-c", $"kill -{name} {process.Id}"]);
		kill.WaitForExit();
	}

	/// <summary>Gives it no chance to tidy up.</summary>
	public void Kill()
	{
		process.Kill();
		WaitForEnd();
	}

	public void Dispose()
	{
		try
		{
			process.StandardInput.Close();
		}
		catch (IOException)
		{
			// Nobody reads there any more.
		}
		if (!process.WaitForExit(TimeSpan.FromSeconds(20)))
			Kill();
	}
}
