using Base;
using Desktop;
using Engine;
using Server;
using ZT4.Client;

var arguments = new Arguments(args);
// If there are command-line arguments, the game was probably started from a console, so show messages there.
if (args.Length > 0)
	Win32.AttachToConsole();
if (arguments.AsksForHelp)
{
	Console.Error.WriteLine(Arguments.Usage);
	return 0;
}
if (arguments.Error is { } error)
{
	Console.Error.WriteLine($"{error}\n{Arguments.Names}");
	return 2;
}

var network = new TcpNetwork();
using var stop = new CancellationTokenSource();
Task<ServerHost>? localServerTask = null;
var startupTask = Task.CompletedTask;
Thread? serverThread = null;
var (data, serverAddress) = ("", "");
try
{
	RaylibLog.Listen();
	var content = FindContent(arguments.Text("content"));
	var (sandbox, debug) = (arguments.Has("sandbox"), arguments.Has("debug"));
	data = arguments.Text("data") ?? ServerOptions.DefaultFolder(
		Path.Combine(
			Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
			"penalty-duel"),
		sandbox, debug);
	// Load the content in the background while the window opens.
	startupTask = Task.Run(() => LoadContent(content, Path.Combine(data, "player", "drawings")));
	var (host, port, contentPort) = !arguments.Has("server") ? ("", 0, 0) : arguments.Server
		?? throw new InvalidDataException("The server address is incomplete. Examples: --server 192.168.1.20, "
			+ "or with ports: --server 192.168.1.20:7001 --content-port 7003");
	serverAddress = port == 0 ? "" : $"{host}:{port}";
	using var dataFolderLock = LockDataFolder(data);

	// Without --server, the game starts a local server, which loads its data while the window opens.
	if (port == 0)
	{
		ServerOptions serverOptions = new(Path.Combine(data, "server"), content) { Sandbox = sandbox, Debug = debug };
		localServerTask = Task.Run(() => Serve(serverOptions, network, stop.Token));
	}
	DesktopShell shell = new();
	Device.Shell = shell;
	GameOptions options = new(content, PlayerFolder.For(data, serverAddress), network, host, port, contentPort)
	{
		Debug = debug,
		HasLocalServer = localServerTask != null,
		Link = arguments.Text("link") ?? "",
		HasTutorial = arguments.Has("no-lesson") ? false : null,
		// If the source code is next to the content folder, the player is probably a developer, so reload content files when they change.
		WatchContent = Directory.Exists(Path.Combine(content, "..", "src")),
		ServerTablesSaved = () => localServerTask?.Result.ReloadTables(),
	};
	startupTask = StartGame(startupTask, options);
	using var window = new Window(arguments.Number("width", 1280), arguments.Number("height", 720),
		mayShrink: !arguments.Has("width") && !arguments.Has("height"));
	using var loop = new Loop(window, new(data, serverAddress), arguments.Has("onlooker") ? new() : null);
	startupTask.GetAwaiter().GetResult();
	shell.RestoreFullScreen();
	MemoryCleanup.Start();
	AnimationPreloader.Start();
	try
	{
		if (localServerTask != null)
		{
			// Show the loading screen until the local server has started.
			loop.Run(localServerTask);
			if (localServerTask.IsCompleted)
			{
				var server = localServerTask.GetAwaiter().GetResult();
				// Call this before the server's thread starts, because it may recover the player's account, which isn't thread-safe.
				GameProgram.UseLocalServer(server.ContentPort, server.RecoverAccountKey);
				serverThread = new(() => server.Run(stop.Token)) { IsBackground = true, Name = "server" };
				serverThread.Start();
			}
		}
		loop.Run();
	}
	finally
	{
		GameProgram.Stop();
		SvgCache.Save();
	}
	return GameProgram.Failure == null ? 0 : 1;
}
catch (AlreadyRunningException e)
{
	if (new SingleInstance(data, serverAddress).ShowRunningInstance())
	{
		Console.Error.WriteLine($"{e.Message} Its window is in front now.");
		return 0;
	}
	if (serverAddress == "")
		ShowError(e.Message, "TXT_GameRunning", data);
	else
		ShowError($"{e.Message} Close it first to play on {serverAddress}.", "TXT_GameRunningElsewhere", serverAddress);
	return 1;
}
catch (DataFolderException e)
{
	ShowError(e.Message, "TXT_FolderShut", data);
	return 1;
}
catch (DiskFullException e)
{
	ShowError(e.Message, "TXT_DiskFull", data);
	return 1;
}
catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
{
	ShowError(e.Message, e.Message, data);
	return 1;
}
finally
{
	stop.Cancel();
	serverThread?.Join(TimeSpan.FromSeconds(5));
	DisposeServer(localServerTask);
}

void ShowError(string message, string textForPlayer, string folderOrServer)
{
	Log.Error(message);
	// The window needs the content files. If loading them has failed, it only shows plain text.
	Task.WaitAny(startupTask);
	ErrorWindow.Show(textForPlayer, Path.Combine(data, "player"), folderOrServer);
}

static void LoadContent(string content, string drawings)
{
	// If the game was installed without a cache of its parsed SVG images, load the SVG library in the background. If an earlier session has
	// cached some images, the first views don't need the library, so load it a few seconds later.
	var hasCache = SvgCache.Open(drawings, Path.Combine(AppContext.BaseDirectory, "svg-cache"));
	var warmUpDelay = hasCache ? TimeSpan.FromSeconds(4) : TimeSpan.Zero;
	if (!SvgCache.IsShipped)
		_ = Task.Delay(warmUpDelay).ContinueWith(static _ => SvgCache.WarmUp(), TaskScheduler.Default);
	GameProgram.Open(content);
}

// Run the first frames without drawing them, because they only load the game's texts and tables.
static async Task StartGame(Task contentTask, GameOptions options)
{
	const int HiddenFrames = 3;
	await contentTask.ConfigureAwait(ConfigureAwaitOptions.ForceYielding);
	GameProgram.Start(options);
	for (var i = 0; i < HiddenFrames; i++)
		GameProgram.Frame(0);
}

static async Task<ServerHost> Serve(ServerOptions options, INetwork network, CancellationToken stop)
{
	try
	{
		return new(options, network, TimeProvider.System);
	}
	catch (DamagedStoreException e)
	{
		Log.Error(e.Message);
		await DamagedSave.Ask(e.LatestBackup).WaitAsync(stop);
		ServerHost.RestoreBackup(options.DataFolder);
		return new(options, network, TimeProvider.System);
	}
}

static void DisposeServer(Task<ServerHost>? server)
{
	try
	{
		server?.GetAwaiter().GetResult().Dispose();
	}
	catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException or OperationCanceledException)
	{
		// The local server failed to start, and the error has already been reported.
	}
}

// Locks the data folder, so that the game can't run twice with the same account.
static FileStream LockDataFolder(string data)
{
	try
	{
		Directory.CreateDirectory(data);
		return new(Path.Combine(data, "game.lock"), FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
	}
	catch (Exception e) when (e is IOException or UnauthorizedAccessException)
	{
		// These error codes of Linux, macOS and Windows mean that another process has locked the file.
		throw e.HResult is 11 or 35 or unchecked((int)0x80070020) ? new AlreadyRunningException(e) : new DataFolderException(data, e);
	}
}

static string FindContent(string? requestedFolder)
{
	if (requestedFolder != null)
		return File.Exists(Path.Combine(requestedFolder, "names.tsv"))
			? requestedFolder
			: throw new IOException($"{requestedFolder} isn't the game's content folder.");
	for (var folder = AppContext.BaseDirectory; folder != null; folder = Path.GetDirectoryName(folder))
		if (File.Exists(Path.Combine(folder, "content", "names.tsv")))
			return Path.Combine(folder, "content");
	throw new IOException("The game's \"content\" folder is missing. Please reinstall the game.");
}
