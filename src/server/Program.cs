/*
 * Runs the server as a console program until SIGINT or SIGTERM arrives. Both signals cancel the
 * token that host.Run watches, so Run returns and the using declarations dispose the host. The
 * exit code is 0 after help or a normal stop, 2 for an invalid command line, and 1 if ports, files
 * or data can't be used.
 */
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Base;
using Server;

if (args.Contains("--help") || args.Contains("-h"))
{
	Console.Error.WriteLine(CommandLine.Usage);
	return 0;
}

TcpNetwork.PrepareForManyConnections();
try
{
	using var stop = new CancellationTokenSource();
	void Stop(PosixSignalContext signal)
	{
		// Without this, the signal would end the process before Run has handled the last messages
		// and the host is disposed.
		signal.Cancel = true;
		stop.Cancel();
	}
	using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
	using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);

	var options = CommandLine.Parse(args);
	using var host = new ServerHost(options, new TcpNetwork(), TimeProvider.System);

	Console.WriteLine($"login {host.LoginPort}  game {host.GamePort}  content {host.ContentPort}  data {options.DataFolder}");
	var listensOn = IPAddress.Parse(options.Host);
	var address = listensOn.Equals(IPAddress.Any) || listensOn.Equals(IPAddress.IPv6Any) ? OwnAddress.Find(listensOn.AddressFamily) : options.Host;
	var isSource = File.Exists(Path.Combine(options.ContentFolder, "..", "play"));
	var game = OperatingSystem.IsWindows() ? isSource ? @".\play.cmd" : @".\penalty" : isSource ? "./play" : "./penalty";
	// Compares the host's ports, because those in the options can be 0.
	var usesDefaultPorts = (host.LoginPort, host.ContentPort) == (ServerOptions.DefaultLoginPort, ServerOptions.DefaultContentPort);
	// Brackets separate an IPv6 address from the port, as in [::1]:7011.
	var urlHost = listensOn.AddressFamily == AddressFamily.InterNetworkV6 ? $"[{address}]" : address;
	var server = usesDefaultPorts ? address : $"{urlHost}:{host.LoginPort} --content-port {host.ContentPort}";
	Console.WriteLine($"To play on this server, run: {game} --server {server}");
	host.Run(stop.Token);
	return 0;
}
catch (FormatException e)
{
	Console.Error.WriteLine(e.Message);
	return 2;
}
catch (IOException e) when (e.InnerException is SocketException { SocketErrorCode: SocketError.AddressAlreadyInUse or SocketError.AccessDenied })
{
	Console.Error.WriteLine($"{e.Message}. If no other server is running here, choose different ports: "
		+ "--login-port 7011 --game-port 7012 --content-port 7013");
	return 1;
}
catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
{
	Console.Error.WriteLine(e.Message);
	return 1;
}
