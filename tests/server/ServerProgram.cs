/*
 * Starts the server through bash and reads its ports from the first line of its output.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Tests;

/// <summary>Runs the server in a separate process.</summary>
public sealed class ServerProgram : IDisposable
{
	public Process Process { get; }

	public int GamePort { get; }

	public int ContentPort { get; }

	/// <param name="maxFileHandles">The maximum number of open files and connections; 0 for the system's default</param>
	public ServerProgram(string data, string content, int maxFileHandles = 0)
	{
		// The runtime directory is three levels below the folder with the dotnet program.
		var dotnet = Path.GetFullPath(Path.Combine(RuntimeEnvironment.GetRuntimeDirectory(), "..", "..", "..", "dotnet"));
		string[] server =
		[
			dotnet, Path.Combine(AppContext.BaseDirectory, "penalty-server.dll"),
			"--host", "127.0.0.1", "--login-port", "0", "--data", data, "--content", content,
		];
		// The word after the script becomes $0, so "$@" is exactly the server command. Because of
		// exec, the server replaces the shell and Kill reaches it directly.
		string[] shell = ["-c", (maxFileHandles > 0 ? $"ulimit -n {maxFileHandles}; " : "") + "exec \"$@\"", "bash", .. server];
		Process = Process.Start(new ProcessStartInfo("bash", shell) { RedirectStandardOutput = true })!;
		// Blocks until the server prints a line; null means that it ended first.
		var outputWords = Process.StandardOutput.ReadLine()?.Split(' ', StringSplitOptions.RemoveEmptyEntries)
			?? throw new IOException("The server did not start.");
		(GamePort, ContentPort) = (int.Parse(outputWords[3]), int.Parse(outputWords[5]));
	}

	public void Dispose()
	{
		Process.Kill();
		Process.WaitForExit();
		Process.Dispose();
	}
}
