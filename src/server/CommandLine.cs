/*
 * Turns the argument array into a ServerOptions record in two passes. Parse first collects the
 * arguments in a dictionary keyed by option name, then fills each gap with a default: folders from
 * DefaultData and ContentFolder, ports from its local function Port. Bad input ends in a
 * FormatException, whose message Program prints before it exits with code 2.
 */
using System.Net;
using System.Net.Sockets;

namespace Server;

/// <summary>Parses the server's command line.</summary>
public static class CommandLine
{
	public const string Usage = """
		penalty-server [--login-port N] [--game-port N] [--content-port N] [--host ADDRESS] [--data DIR] [--content DIR] [--sandbox] [--debug]

		Runs the Penalty Duel server until you press Ctrl+C.

		  --host ADDRESS      Address to listen on. By default, all addresses of this machine.
		  --login-port N      Ports to listen on. By default, 7001, 7002 and 7003.
		  --game-port N       If you set only some of them, the others are chosen automatically.
		  --content-port N
		  --data DIR          Folder for the player database.
		  --content DIR       The game's "content" folder.
		  --sandbox           Simulates purchases, ads and social logins. Uses separate player data.
		  --debug             Enables the developer tools. Uses separate player data.
		""";

	static readonly string[] switches = ["--sandbox", "--debug"];
	static readonly string[] optionsWithValue = ["--login-port", "--game-port", "--content-port", "--host", "--data", "--content"];

	/// <exception cref="FormatException">An option doesn't exist, or its value is missing or invalid.</exception>
	public static ServerOptions Parse(string[] arguments)
	{
		Dictionary<string, string> options = [];
		// A value can't be empty or start with "--", so "--data --debug" is reported as a missing
		// value instead of using "--debug" as the folder. If an option is repeated, the last value
		// wins.
		for (var i = 0; i < arguments.Length; i++)
			if (switches.Contains(arguments[i]))
				options[arguments[i]] = "";
			else if (optionsWithValue.Contains(arguments[i]) && i + 1 < arguments.Length
				&& arguments[i + 1] != "" && !arguments[i + 1].StartsWith("--", StringComparison.Ordinal))
				options[arguments[i]] = arguments[++i];
			else
				throw new FormatException($"Unknown option or missing value: {arguments[i]}. Use --help to list all options.");

		var (sandbox, debug) = (options.ContainsKey("--sandbox"), options.ContainsKey("--debug"));
		var host = options.GetValueOrDefault("--host", "0.0.0.0");
		// Host names such as "localhost" fail here, so Program can later call IPAddress.Parse on
		// the same text.
		if (!IPAddress.TryParse(host, out _))
			throw new FormatException($"--host {host}: use one of this machine's addresses, such as {OwnAddress.Find(AddressFamily.InterNetwork)}");
		// The content folder is only searched for if --content is absent, because Find throws an
		// IOException when it finds none.
		return new(options.GetValueOrDefault("--data") ?? DefaultData(sandbox, debug), options.GetValueOrDefault("--content") ?? ContentFolder.Find(),
			Port("--login-port", ServerOptions.DefaultLoginPort), Port("--game-port", ServerOptions.DefaultGamePort),
			Port("--content-port", ServerOptions.DefaultContentPort), host)
		{
			Sandbox = sandbox,
			Debug = debug,
		};

		// If only some of the ports are set, choose free ones for the others.
		int Port(string name, int defaultPort)
		{
			// "--login-port 8000" alone gives the ports 8000, 0 and 0, where 0 means any free
			// port.
			if (!options.TryGetValue(name, out var text))
				return options.Keys.Any(static k => k.EndsWith("-port", StringComparison.Ordinal)) ? 0 : defaultPort;
			// The range of ushort does the check: "-1" and "65536" fail, while "0" passes.
			return ushort.TryParse(text, out var port) ? port : throw new FormatException($"{name} {text}: a port must be a number up to 65535");
		}
	}

	static string DefaultData(bool sandbox, bool debug)
	{
		// With both switches, the last folder is named "server-sandbox-debug".
		var applicationData = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create);
		return ServerOptions.DefaultFolder(Path.Combine(applicationData, "penalty", "server"), sandbox, debug);
	}
}
