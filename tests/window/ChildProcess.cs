using System.Collections.Concurrent;
using System.Diagnostics;

namespace Tests;

/// <summary>Another program that was started by a test. It's stopped automatically when the test process ends or crashes.</summary>
sealed class ChildProcess : IDisposable
{
	/// <summary>How long to wait for the program. This is only exceeded if something is broken, even on a busy computer.</summary>
	public static readonly TimeSpan Timeout = TimeSpan.FromMinutes(4);

	/// <summary>
	/// Starts the program and a second process that forwards its input. When the test process ends, the input closes and the program is
	/// killed.
	/// </summary>
	const string GuardScript = """exec "$@" < <(exec 2>/dev/null; cat; read -r _ _ _ parent _ </proc/self/stat; [ "$parent" = $$ ] && kill $$)""";

	readonly Process process;
	readonly BlockingCollection<string> output = [];
	readonly ConcurrentQueue<string> log = [];
	readonly Thread[] readers;

	/// <param name="environment">Environment variables such as "DISPLAY=:5"</param>
	public ChildProcess(string[] environment, params string[] command)
	{
		process = Process.Start(new ProcessStartInfo("bash", ["-c", GuardScript, "guard", "env", .. environment, .. command])
		{
			RedirectStandardInput = true,
			RedirectStandardOutput = true,
			RedirectStandardError = true,
		})!;
		readers = [Read(process.StandardOutput, output.Add, output.CompleteAdding), Read(process.StandardError, log.Enqueue)];
	}

	// Use separate threads, because the thread pool may be full of waiting tests.
	static Thread Read(StreamReader reader, Action<string> addLine, Action? atEnd = null)
	{
		var thread = new Thread(() =>
		{
			while (reader.ReadLine() is { } line)
				addLine(line);
			atEnd?.Invoke();
		})
		{ IsBackground = true };
		thread.Start();
		return thread;
	}

	/// <summary>Returns the path of a program from this repository, built in the same configuration as the tests.</summary>
	public static string PathOf(string project, string name) =>
		Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "..", "..", project, new DirectoryInfo(AppContext.BaseDirectory).Name, name));

	/// <summary>The lines that the program has written to its standard error so far.</summary>
	public IReadOnlyCollection<string> Log => log;

	/// <summary>The exit code and the last lines of output, for error messages.</summary>
	public string Diagnostics => (process.HasExited ? $"The program has exited with code {process.ExitCode}. " : "")
		+ $"Its log:\n{string.Join('\n', output.Concat(log).TakeLast(60))}";

	public void SendLine(string line)
	{
		try
		{
			process.StandardInput.WriteLine(line);
		}
		catch (IOException)
		{
			// The program has already ended. The next call of ReadLine reports the reason.
		}
	}

	public string ReadLine()
	{
		if (output.TryTake(out var line, Timeout))
			return line;
		if (output.IsCompleted)
			WaitForEnd();
		throw new Xunit.Sdk.XunitException($"The program doesn't answer. {Diagnostics}");
	}

	/// <returns>The exit code of the program</returns>
	public int WaitForEnd()
	{
		Assert.True(process.WaitForExit(Timeout), $"The program doesn't exit. {Diagnostics}");
		foreach (var reader in readers)
			reader.Join(Timeout);
		return process.ExitCode;
	}

	/// <summary>Pauses the program while an action runs.</summary>
	public void Freeze(Action action)
	{
		Signal("STOP");
		try
		{
			action();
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

	/// <summary>Kills the program without giving it a chance to save anything.</summary>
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
			// The program has already closed its input.
		}
		if (!process.WaitForExit(TimeSpan.FromSeconds(20)))
			Kill();
	}
}
