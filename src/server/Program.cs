using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Base;
using Server;

const string Usage = """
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

Dictionary<string, string> options = [];
for (var i = 0; i < args.Length; i++)
{
	if (args[i] is "--sandbox" or "--debug")
		options[args[i]] = "";
	else if (args[i] is "--login-port" or "--game-port" or "--content-port" or "--host" or "--data" or "--content" && i + 1 < args.Length && args[i + 1] != "" && !args[i + 1].StartsWith("--"))
		options[args[i]] = args[++i];
	else if (args[i] is "--help" or "-h")
	{
		Console.Error.WriteLine(Usage);
		return 0;
	}
	else
	{
		Console.Error.WriteLine($"Unknown option or missing value: {args[i]}. Use --help to list all options.");
		return 2;
	}
}

TcpNetwork.PrepareForManyConnections();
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
		?? ServerOptions.DefaultFolder(Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "penalty", "server"), sandbox, debug);
	var content = options.GetValueOrDefault("--content") ?? ContentFolder.Find();
	var address = options.GetValueOrDefault("--host") ?? "0.0.0.0";
	if (!IPAddress.TryParse(address, out var listensOn))
		throw new FormatException($"--host {address}: use one of this machine's addresses, such as {OwnAddress(AddressFamily.InterNetwork)}");
	using var host = new ServerHost(
		new(data, content, Port("--login-port", ServerOptions.DefaultLoginPort), Port("--game-port", ServerOptions.DefaultGamePort),
			Port("--content-port", ServerOptions.DefaultContentPort), address) { Sandbox = sandbox, Debug = debug },
		new TcpNetwork(), TimeProvider.System);

	Console.WriteLine($"login {host.LoginPort}  game {host.GamePort}  content {host.ContentPort}  data {data}");
	if (listensOn.Equals(IPAddress.Any) || listensOn.Equals(IPAddress.IPv6Any))
		address = OwnAddress(listensOn.AddressFamily);
	var isSource = File.Exists(Path.Combine(content, "..", "play"));
	var game = OperatingSystem.IsWindows() ? isSource ? @".\play.cmd" : @".\penalty" : isSource ? "./play" : "./penalty";
	Console.WriteLine($"To play on this server, run: {game} --server "
		+ ((host.LoginPort, host.ContentPort) == (ServerOptions.DefaultLoginPort, ServerOptions.DefaultContentPort) ? address
			: $"{(listensOn.AddressFamily == AddressFamily.InterNetworkV6 ? $"[{address}]" : address)}:{host.LoginPort} --content-port {host.ContentPort}"));
	host.Run(stop.Token);
	return 0;
}
catch (IOException e) when (e.InnerException is SocketException { SocketErrorCode: SocketError.AddressAlreadyInUse or SocketError.AccessDenied })
{
	Console.Error.WriteLine($"{e.Message}. If no other server is running here, choose different ports: --login-port 7011 --game-port 7012 --content-port 7013");
	return 1;
}
catch (Exception e) when (e is IOException or InvalidDataException or FormatException or UnauthorizedAccessException)
{
	Console.Error.WriteLine(e.Message);
	return 1;
}

int Port(string name, int usual) => !options.TryGetValue(name, out var text) ? options.Keys.Any(static k => k.EndsWith("-port")) ? 0 : usual
	: ushort.TryParse(text, out var port) ? port
	: throw new FormatException($"{name} {text}: a port must be a number up to 65535");

// Returns the address at which other computers can reach this server. Prefers network interfaces with a gateway, because virtual interfaces
// usually have none.
static string OwnAddress(AddressFamily kind) => NetworkInterface.GetAllNetworkInterfaces()
	.Where(static i => i.OperationalStatus != OperationalStatus.Down && i.NetworkInterfaceType != NetworkInterfaceType.Loopback)
	.Select(static i => i.GetIPProperties())
	.OrderBy(static i => i.GatewayAddresses.Count == 0)
	.SelectMany(static i => i.UnicastAddresses)
	.FirstOrDefault(a => a.Address.AddressFamily == kind && !a.Address.IsIPv6LinkLocal)?.Address.ToString() ?? "localhost";
