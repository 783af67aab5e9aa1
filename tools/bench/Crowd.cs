using System.Diagnostics;
using Base;
using Google.Protobuf;
using Server;
using Zt4Proto;

namespace Bench;

/// <summary>Many people in matches on one server, over real sockets: how long a command takes to the other one.</summary>
static class Crowd
{
	const double Seconds = 10;

	/// <summary>Milliseconds between two commands of a keeper.</summary>
	const int Pause = 66;

	public static IEnumerable<Row> Run(int players)
	{
		var folder = Directory.CreateTempSubdirectory("penalty-bench-").FullName;
		using var host = new ServerHost(new(Path.Combine(folder, "data"), Content(folder)), new TcpNetwork(), TimeProvider.System);
		using var stop = new CancellationTokenSource();
		var serving = new Thread(() => host.Run(stop.Token)) { Name = "server" };
		var before = Process.GetCurrentProcess().WorkingSet64;
		serving.Start();
		try
		{
			return [.. Play(host, players, before)];
		}
		finally
		{
			stop.Cancel();
			serving.Join();
			Directory.Delete(folder, recursive: true);
		}
	}

	/// <summary>The catalogues, but people meet from their first match on and all may come from one address.</summary>
	public static string Content(string folder)
	{
		var source = new DirectoryInfo(AppContext.BaseDirectory);
		while (!Directory.Exists(Path.Combine(source.FullName, "content", "server")))
			source = source.Parent ?? throw new DirectoryNotFoundException("content/server");

		foreach (var part in new[] { "server", "DataDesign" })
		{
			var target = Directory.CreateDirectory(Path.Combine(folder, "content", part));
			foreach (var file in Directory.GetFiles(Path.Combine(source.FullName, "content", part), "*.csv"))
				File.Copy(file, Path.Combine(target.FullName, Path.GetFileName(file)));
		}
		var settings = Path.Combine(folder, "content", "server", "settings.csv");
		File.WriteAllText(settings, File.ReadAllText(settings)
			.Replace("match,first_robots,5", "match,first_robots,0")
			.Replace("match,search_seconds,1|3", "match,search_seconds,60|90")
			.Replace("LoginMsg,accounts_an_hour,10", "LoginMsg,accounts_an_hour,1000000"));
		return Path.Combine(folder, "content");
	}

	static IEnumerable<Row> Play(ServerHost host, int count, long before)
	{
		var watch = Stopwatch.StartNew();
		List<double> delays = [];
		List<Player> players = [];
		for (var i = 0; i < count; i++)
		{
			players.Add(new(host.GamePort, $"Player{i}x", delays));
			while (players.Count(p => !p.IsReady) > 20)
				players.ForEach(p => p.Read());
		}
		while (players.Exists(p => !p.IsReady))
			players.ForEach(p => p.Read());
		yield return new("new players a second, up to the hub", $"{count / watch.Elapsed.TotalSeconds:0}");

		foreach (var player in players)
			player.Send(new HandleStadiumsMsg { StadiumId = 1 }, new ChallengeMsg());
		while (players.Exists(p => !p.IsPlaying))
			players.ForEach(p => p.Read());

		var passes = 0;
		for (watch.Restart(); watch.Elapsed.TotalSeconds < Seconds;)
		{
			foreach (var player in players)
			{
				player.Read();
				player.Command();
			}
			passes++;
		}
		delays.Sort();
		yield return new($"commands relayed a second, {count} players", $"{delays.Count / Seconds:0}");
		yield return new("the middle command's way to the other player", $"{delays[delays.Count / 2]:0.0} ms",
			Note: $"99 of 100 within {delays[delays.Count * 99 / 100]:0.0} ms; {Seconds * 500 / passes:0.0} ms of it are the simulated players'");
		GC.Collect();
		yield return new("memory for each player", $"{(Process.GetCurrentProcess().WorkingSet64 - before) / 1024 / count} KB", Note: "with his simulation");
	}

	sealed class Player
	{
		readonly IPipe pipe;
		readonly List<double> delays;
		readonly byte[] buffer = new byte[70000];
		int head, end;
		bool isKeeper;
		long next;

		public bool IsReady { get; private set; }

		public bool IsPlaying { get; private set; }

		/// <param name="delays">Takes the milliseconds that each command needed to this player.</param>
		public Player(int port, string name, List<double> delays)
		{
			this.delays = delays;
			pipe = new TcpNetwork().Connect("127.0.0.1", port);
			Send(new LoginMsg { Nickname = name, Gender = "male" }, new LoadProfileMsg(), new RequestEquipConfig());
		}

		public void Send(params IMessage[] messages)
		{
			foreach (var message in messages)
				pipe.Write(Coder.Encode(message));
		}

		public void Read()
		{
			var count = pipe.Read(buffer.AsSpan(end));
			if (count == 0)
				return;

			end += count;
			foreach (var message in Coder.decodeMessage(buffer, ref head, ref end))
				Take(message);
		}

		void Take(IMessage message)
		{
			switch (message)
			{
				case JerseyNumberRecordsMsg:
					IsReady = true;
					break;
				case StartGameMsg:
					Send(new PlayerIntroFinishedMsg());
					break;
				case StartKeepingMsg:
					isKeeper = IsPlaying = true;
					break;
				case StartShootingMsg:
					IsPlaying = true;
					break;
				case KeeperProgressMsg progress:
					delays.Add(((uint)Now - progress.FrameId) / 1000.0);
					break;
			}
		}

		/// <summary>Microseconds.</summary>
		static long Now => Stopwatch.GetTimestamp() * 1_000_000 / Stopwatch.Frequency;

		/// <summary>Sends the next progress report of a keeper when it is time.</summary>
		public void Command()
		{
			if (!isKeeper || Now < next)
				return;

			next = Now + Pause * 1000;
			Send(new KeeperProgressMsg { FrameId = (uint)Now });
		}
	}
}
