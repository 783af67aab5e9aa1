using System.Runtime.InteropServices;
using Base;
using Server;

const string Usage = """
	penalty-server [--login-port N] [--game-port N] [--content-port N] [--host ADDRESS] [--data DIR] [--content DIR] [--sandbox] [--debug]

	Runs the login, game and content server until it is told to stop.
	Without ports it takes free ones and prints them; without an address it listens on all of this machine's.
	With --sandbox it plays the partners itself, with --debug developers' tools work; each has a data folder of its own.
	""";

Dictionary<string, string> options = [];
for (var i = 0; i < args.Length; i++)
{
	if (args[i] is "--sandbox" or "--debug")
		options[args[i]] = "";
	else if (args[i] is "--login-port" or "--game-port" or "--content-port" or "--host" or "--data" or "--content" && i + 1 < args.Length)
		options[args[i]] = args[++i];
	else if (args[i] is "--help" or "-h")
	{
		Console.Error.WriteLine(Usage);
		return 0;
	}
	else
	{
		Console.Error.WriteLine($"\"{args[i]}\" is no argument, or lacks what belongs after it. All there are: --help");
		return 2;
	}
}

TcpNetwork.ExpectMany();
try
{
	using var stop = new CancellationTokenSource();
	void Stop(PosixSignalContext signal)
	{
		signal.Cancel = true;
		stop.Cancel();
	}
	using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
	using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);

	var (sandbox, debug) = (options.ContainsKey("--sandbox"), options.ContainsKey("--debug"));
	var data = options.GetValueOrDefault("--data")
		?? ServerOptions.UsualFolder(Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "penalty", "server"), sandbox, debug);
	using var host = new ServerHost(
		new(data, options.GetValueOrDefault("--content") ?? ContentFolder.Find(), Port("--login-port"), Port("--game-port"),
			Port("--content-port"), options.GetValueOrDefault("--host") ?? "0.0.0.0") { Sandbox = sandbox, Debug = debug },
		new TcpNetwork(), TimeProvider.System);

	Console.WriteLine($"login {host.LoginPort}  game {host.GamePort}  content {host.ContentPort}  data {data}");
	host.Run(stop.Token);
	return 0;
}
catch (Exception e) when (e is IOException or InvalidDataException or FormatException or UnauthorizedAccessException)
{
	Console.Error.WriteLine(e.Message);
	return 1;
}

int Port(string name) => !options.TryGetValue(name, out var text) ? 0
	: ushort.TryParse(text, out var port) ? port
	: throw new FormatException($"{name} {text}: a port is a number up to 65535");
