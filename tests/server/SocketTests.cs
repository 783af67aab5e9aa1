/*
 * Runs a complete ServerHost on its own thread, with real TCP and the system clock, and talks to
 * it as a client would. xUnit creates a new instance for each test case, so the constructor and
 * Dispose give each one a fresh folder, host and thread. The tests write encoded messages to a
 * pipe and poll it with Wait until an answer of the wanted type arrives.
 */
using System.Diagnostics;
using Base;
using Google.Protobuf;
using Server;
using Zt4Proto;

namespace Tests;

/// <summary>Tests logins and downloads over real network connections, in real time.</summary>
public sealed class SocketTests : IDisposable
{
	readonly string folder = Directory.CreateTempSubdirectory("penalty-server-").FullName;
	readonly ServerHost host;
	readonly CancellationTokenSource stop = new();
	readonly Thread thread;

	public SocketTests()
	{
		host = new(new(folder, ServerUnderTest.ContentFolder), new TcpNetwork(), TimeProvider.System);
		thread = new(() => host.Run(stop.Token));
		thread.Start();
	}

	public void Dispose()
	{
		// The thread must have left Run before the host is disposed, and the folder can only be
		// deleted after that.
		stop.Cancel();
		thread.Join();
		host.Dispose();
		Directory.Delete(folder, recursive: true);
	}

	/// <summary>
	/// Skips messages of other types. The buffer lives for one call, so anything received along
	/// with the match is lost to the next Wait.
	/// </summary>
	static T Wait<T>(IPipe pipe) where T : class, IMessage
	{
		var buffer = new byte[1 << 20];
		int head = 0, end = 0;
		for (var watch = Stopwatch.StartNew(); watch.Elapsed < ChildProcess.Timeout; Thread.Sleep(1))
		{
			// The state is taken before reading, so data that arrived just before the connection
			// closed is still decoded.
			var wasClosed = pipe.State == PipeState.Closed;
			var count = pipe.Read(buffer.AsSpan(end));
			end += count;
			if (Coder.DecodeMessage(buffer, ref head, ref end).OfType<T>().FirstOrDefault() is { } message)
				return message;
			Assert.False(wasClosed && count == 0, $"the connection was closed before a {typeof(T).Name} arrived");
		}
		throw new TimeoutException(typeof(T).Name);
	}

	public static T Ask<T>(IPipe pipe, IMessage request) where T : class, IMessage
	{
		pipe.Write(Coder.Encode(request));
		return Wait<T>(pipe);
	}

	[Fact]
	public async Task A_large_file_from_the_content_server_is_downloaded_completely()
	{
		var file = new byte[30_000_000];
		new Random(1).NextBytes(file);
		Directory.CreateDirectory(Path.Combine(folder, "downloads"));
		File.WriteAllBytes(Path.Combine(folder, "downloads", "map"), file);

		using var http = new HttpClient();
		Assert.True((await http.GetByteArrayAsync($"http://127.0.0.1:{host.ContentPort}/map")).AsSpan().SequenceEqual(file));
	}

	[Fact]
	public async Task A_client_can_log_in_and_open_the_hub_over_real_network_connections()
	{
		using var http = new HttpClient();
		var version = await http.GetStringAsync($"http://127.0.0.1:{host.ContentPort}/android/live/v_1.json");
		Assert.Contains($"\"port\":{host.LoginPort}", version);
		Assert.Contains("unlock_pve_fans", await http.GetStringAsync($"http://127.0.0.1:{host.ContentPort}/config/config.json"));

		var network = new TcpNetwork();
		using var login = network.Connect("127.0.0.1", host.LoginPort);
		login.Write(Coder.Encode(new RequestGameserverMsg()));
		var address = Wait<PushGameserverMsg>(login);

		using var game = network.Connect(address.Server, int.Parse(address.Port));
		game.Write(Coder.Encode(new LoginMsg { Nickname = "Ana", Gender = "female" }));
		Wait<LoginMsg>(game);
		game.Write(Coder.Encode(new LoadProfileMsg()));
		game.Write(Coder.Encode(new RequestEquipConfig { Force = true }));
		Wait<JerseyNumberRecordsMsg>(game);
	}
}
