using System.Diagnostics;
using Base;
using Google.Protobuf;
using Server;
using Zt4Proto;

namespace Bench;

/// <summary>
/// Measures how long a normal player waits for the server during a stalled download, and while many clients send almost as many requests as
/// allowed.
/// </summary>
static class Overload
{
	const double Seconds = 3;

	const int GreedyClients = 24, RequestsPerSecond = 28;

	public static IEnumerable<Row> Run()
	{
		var folder = Directory.CreateTempSubdirectory("penalty-bench-").FullName;
		var data = Path.Combine(folder, "data");
		Directory.CreateDirectory(Path.Combine(data, "downloads"));
		File.WriteAllBytes(Path.Combine(data, "downloads", "map"), new byte[5_000_000]);
		try
		{
			return RunServer(new(data, ServerLoad.CreateContent(folder)));
		}
		finally
		{
			Directory.Delete(folder, recursive: true);
		}
	}

	static List<Row> RunServer(ServerOptions options)
	{
		using var host = new ServerHost(options, new TcpNetwork(), TimeProvider.System);
		using var stop = new CancellationTokenSource();
		var serverThread = new Thread(() => host.Run(stop.Token)) { Name = "server" };
		serverThread.Start();
		try
		{
			return [.. Measure(host)];
		}
		finally
		{
			stop.Cancel();
			serverThread.Join();
		}
	}

	static IEnumerable<Row> Measure(ServerHost host)
	{
		var ana = new Client(host.GamePort, "Ana");
		LongestResponse(ana, static () => { });

		GC.Collect();
		var before = GC.GetTotalMemory(forceFullCollection: true);
		using var download = new TcpNetwork().Connect("127.0.0.1", host.ContentPort);
		download.Write(System.Text.Encoding.ASCII.GetBytes(string.Concat(Enumerable.Repeat("GET /map HTTP/1.1\r\n\r\n", 100))));
		yield return Row.AtMost("longest response during a stalled download",
			LongestResponse(ana, static () => { }), 50, "0 ms", "100 requests of 5 MB");
		yield return Row.AtMost("    memory it uses", (GC.GetTotalMemory(forceFullCollection: true) - before) / 1e6, 20, "0 MB");

		Client[] clients = [.. Enumerable.Range(0, GreedyClients).Select(i => new Client(host.GamePort, $"Bob{i}"))];
		var watch = Stopwatch.StartNew();
		var sent = 0;
		yield return Row.AtMost($"longest response during {GreedyClients} profile requests", LongestResponse(ana, () =>
		{
			for (; sent < watch.Elapsed.TotalSeconds * RequestsPerSecond; sent++)
				foreach (var client in clients)
					client.Send(new LoadProfileMsg());
			foreach (var client in clients)
				client.Read<LoadProfileMsg>();
		}), 100, "0 ms", $"{RequestsPerSecond} per second and player");
	}

	/// <summary>Sends one request after the other and returns the longest response time, in milliseconds.</summary>
	static double LongestResponse(Client player, Action betweenPolls)
	{
		var longest = 0.0;
		for (var stopwatch = Stopwatch.StartNew(); stopwatch.Elapsed.TotalSeconds < Seconds;)
		{
			var response = Stopwatch.StartNew();
			player.Send(new PlayerChipInfo());
			while (!player.Read<PlayerChipInfo>())
				betweenPolls();
			longest = Math.Max(longest, response.Elapsed.TotalMilliseconds);
			for (; response.ElapsedMilliseconds < 50; Thread.Sleep(1))
				betweenPolls();
		}
		return longest;
	}

	sealed class Client
	{
		readonly IPipe pipe;
		readonly byte[] buffer = new byte[1 << 20];
		int head, end;

		public Client(int port, string name)
		{
			pipe = new TcpNetwork().Connect("127.0.0.1", port);
			Send(new LoginMsg { Nickname = name, Gender = "male" });
			Send(new LoadProfileMsg());
			// The server first sends the player's data, which includes message types that later requests wait for. Skip all of it.
			Send(new HeartBeat());
			while (!Read<HeartBeatBack>())
				Thread.Sleep(1);
		}

		public void Send(IMessage message) => pipe.Write(Coder.Encode(message));

		/// <returns>Whether a message of this type has arrived since the last call</returns>
		public bool Read<T>()
		{
			end += pipe.Read(buffer.AsSpan(end));
			return Coder.DecodeMessage(buffer, ref head, ref end).OfType<T>().Any();
		}
	}
}
