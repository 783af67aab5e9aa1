using System.Globalization;
using Server;

namespace Desktop;

/// <summary>Parses the command line, which consists of "--name value" pairs and switches.</summary>
sealed class Arguments(string[] args)
{
	public const string Names = """
		penalty [--server HOST] [--server HOST:PORT --content-port N] [--sandbox] [--debug] [--no-lesson] [--link ADDRESS]
		        [--data DIR] [--content DIR] [--width N] [--height N] [--onlooker]
		""";

	public const string Usage = $"""
		{Names}

		Starts Penalty Duel.

		  --server HOST       Server to play on. By default, the game runs one of its own, which no one else can join.
		  --server HOST:PORT  Use these two options together if the server doesn't use its default ports.
		  --content-port N
		  --sandbox           Simulates purchases, ads and social logins. Uses separate player data.
		  --debug             Enables the developer tools. Uses separate player data.
		  --no-lesson         Skips the tutorial.
		  --link ADDRESS      Link that the player has opened to start the game, for analytics.
		  --data DIR          Folder for the player's progress, settings and logs.
		  --content DIR       The game's "content" folder.
		  --width N           Size of the window in pixels. By default, 1280 x 720, or smaller if the screen is small.
		  --height N
		  --onlooker          For automated tests: describes the window as JSON for each line on the standard input.
		""";

	/// <summary>The valid range for the width and height of the window, in pixels.</summary>
	const int MinSize = 100, MaxSize = 10000;

	static readonly string[] switches = ["--sandbox", "--debug", "--no-lesson", "--onlooker"],
		textOptions = ["--server", "--content-port", "--link", "--data", "--content"], numberOptions = ["--width", "--height"];

	public bool AsksForHelp => args.Any(static arg => arg is "--help" or "-h");

	/// <summary>
	/// An error message for the first invalid argument, or null if all are valid. Misspelled arguments are errors, because the game might
	/// otherwise start with the wrong save data.
	/// </summary>
	public string? Error
	{
		get
		{
			for (var i = 0; i < args.Length; i++)
				if (!switches.Contains(args[i]) && FindError(args[i], ++i < args.Length ? args[i] : null) is { } error)
					return error;
			return null;
		}
	}

	static string? FindError(string name, string? value) =>
		textOptions.Contains(name)
			? string.IsNullOrEmpty(value) || value.StartsWith("--", StringComparison.Ordinal) ? $"{name} needs a value." : null
		: !numberOptions.Contains(name) ? $"Unknown argument \"{name}\"."
		: int.TryParse(value, NumberStyles.Integer, CultureInfo.InvariantCulture, out var size) && size is >= MinSize and <= MaxSize ? null
		: $"{name} needs a number from {MinSize} to {MaxSize}.";

	public bool Has(string name) => args.Contains("--" + name);

	public string? Text(string name) => Array.IndexOf(args, "--" + name) is >= 0 and var i && i + 1 < args.Length ? args[i + 1] : null;

	/// <summary>
	/// The server address from the command line, or null if it's incomplete or invalid. HOST alone uses the default ports. If the address
	/// contains a port (HOST:PORT), --content-port must set the port for content downloads, too.
	/// </summary>
	public (string Host, int Port, int ContentPort)? Server
	{
		get
		{
			var host = Text("server") ?? "";
			if (!host.StartsWith('[') && host.Count(static c => c == ':') > 1)
				host = $"[{host}]";
			int port = ServerOptions.DefaultLoginPort,
				contentPort = Number("content-port", Has("content-port") ? 0 : ServerOptions.DefaultContentPort);
			if (host.LastIndexOf(':') is var colon && colon > host.LastIndexOf(']'))
			{
				port = Has("content-port") && ushort.TryParse(host[(colon + 1)..], out var loginPort) ? loginPort : 0;
				host = host[..colon];
			}
			return Uri.CheckHostName(host) != UriHostNameType.Unknown && port > 0 && contentPort is > 0 and <= ushort.MaxValue
				? (host, port, contentPort)
				: null;
		}
	}

	public int Number(string name, int fallback) =>
		int.TryParse(Text(name), NumberStyles.Integer, CultureInfo.InvariantCulture, out var n) ? n : fallback;
}
