using Common;
using Desktop;
using Server;
using ZT4.Client;

var arguments = new Arguments(args);
var content = arguments.Text("content") ?? FindContent();
var data = arguments.Text("data") ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "penalty-duel");
var network = new TcpNetwork();

// With no address given, the game brings its own server.
using var stop = new CancellationTokenSource();
ServerHost? own = null;
Thread? serving = null;
var (host, port, contentPort) = arguments.Text("server")?.Split(':') is [var h, var p] ? (h, int.Parse(p), arguments.Number("content-port", 0)) : ("", 0, 0);
try
{
	if (port == 0)
	{
		own = new(new(Path.Combine(data, "server"), content), network, TimeProvider.System);
		(host, port, contentPort) = ("127.0.0.1", own.LoginPort, own.ContentPort);
		serving = new(() => own.Run(stop.Token)) { IsBackground = true, Name = "server" };
		serving.Start();
	}
	Engine.Assets.Open(content);
	Engine.Device.Shell = new DesktopShell();
	using var window = new Window(arguments.Number("width", 1280), arguments.Number("height", 720), arguments.Text("pictures"));
	GameProgram.Start(new(content, Path.Combine(data, "player"), network, host, port, contentPort)
	{
		Debug = arguments.Has("debug"),
		// Beside the sources stand people who change them.
		WatchContent = Directory.Exists(Path.Combine(content, "..", "src")),
	});
	window.Run();
	GameProgram.Stop();
	return 0;
}
catch (IOException e)
{
	Log.Error(e.Message);
	return 1;
}
finally
{
	stop.Cancel();
	serving?.Join(TimeSpan.FromSeconds(5));
	own?.Dispose();
}

static string FindContent()
{
	for (var folder = AppContext.BaseDirectory; folder != null; folder = Path.GetDirectoryName(folder))
		if (File.Exists(Path.Combine(folder, "content", "names.tsv")))
			return Path.Combine(folder, "content");
	throw new IOException("The folder \"content\" is missing beside the program.");
}
