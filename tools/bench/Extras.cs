using System.Collections.Concurrent;
using System.Diagnostics;
using Base;
using Google.Protobuf;
using Zt4Proto;

namespace Bench;

/// <summary>Simulated players. They note when a command comes, not when they get round to it, so their own time does not count.</summary>
sealed class Extras(int port)
{
	/// <summary>Microseconds between two commands of a keeper, and between two signs of life.</summary>
	const long Pause = 67_000, Pulse = 5_000_000;

	/// <summary>Logic frames a second.</summary>
	const int FrameRate = 30;

	/// <summary>So many come at the same moment.</summary>
	const int AtOnce = 20;

	readonly List<Extra> all = [];
	readonly Dictionary<uint, Extra> byId = [];
	readonly ConcurrentQueue<Extra> woken = [];
	readonly AutoResetEvent bell = new(false);

	/// <summary>Milliseconds that each command needed to the other player.</summary>
	public List<double> Delays { get; } = [];

	/// <summary>Microseconds.</summary>
	static long Now => (long)Stopwatch.GetElapsedTime(0).TotalMicroseconds;

	/// <summary>Brings new players up to the hub.</summary>
	public void Register(int count)
	{
		var arriving = new List<Extra>();
		for (var i = 0; i < count; i++)
		{
			Extra extra = new(this, new TcpNetwork().Connect("127.0.0.1", port));
			all.Add(extra);
			arriving.Add(extra);
			extra.Send(new LoginMsg { Nickname = $"Player{all.Count}x", Gender = "male" }, new LoadProfileMsg(), new RequestEquipConfig());
			while (arriving.Count >= AtOnce)
				Wait();
		}
		while (arriving.Count > 0)
			Wait();

		void Wait()
		{
			Read();
			arriving.RemoveAll(static e => e.IsReady);
		}
	}

	/// <summary>With which players log in again.</summary>
	public IEnumerable<string> Keys => all.Select(static e => e.Key);

	/// <summary>Known players come back within so many seconds. The first one is in before, and asks something all the time.</summary>
	/// <returns>How many links the server has cut off, and the longest time in milliseconds for which the first one has waited for an answer.</returns>
	public (int CutOff, double Wait) Return(IReadOnlyList<string> keys, double seconds)
	{
		const long Pause = 50_000;
		var first = Come(keys[0]);
		while (!first.IsReady)
			Read();
		var (start, asked, longest) = (Now, 0L, 0L);
		while (!all.TrueForAll(static e => e.IsReady || e.IsCutOff) || all.Count < keys.Count)
		{
			if (all.Count < keys.Count && Now - start >= all.Count * seconds * 1e6 / keys.Count)
				Come(keys[all.Count]);
			if (first.Answered >= asked && Now - asked > Pause)
			{
				asked = Now;
				first.Send(new HeartBeat());
			}
			Read();
			longest = Math.Max(longest, (first.Answered >= asked ? first.Answered : Now) - asked);
		}
		return (all.Count(static e => e.IsCutOff), longest / 1000.0);

		Extra Come(string key)
		{
			Extra extra = new(this, new TcpNetwork().Connect("127.0.0.1", port)) { MayBeCutOff = true };
			all.Add(extra);
			extra.Send(new LoginMsg { DeviceToken = key }, new LoadProfileMsg(), new RequestEquipConfig());
			return extra;
		}
	}

	/// <summary>All search, and their matches begin.</summary>
	/// <returns>Seconds until the last one plays.</returns>
	public double Meet()
	{
		const int Longest = 50;
		var start = Now;
		foreach (var extra in all)
			extra.Send(new HandleStadiumsMsg { StadiumId = 1 }, new ChallengeMsg());
		while (all.Exists(static e => !e.IsPlaying))
		{
			if (Now - start > Longest * 1_000_000)
				throw new TimeoutException($"{all.Count(static e => !e.IsPlaying)} players are still not in a match after {Longest} s.");
			Read();
		}
		return (Now - start) / 1e6;
	}

	/// <summary>Time goes by: keepers move, and all give signs of life.</summary>
	public void Live(double seconds)
	{
		const long Glance = 1000;
		var end = Now + (long)(seconds * 1e6);
		for (long now, next = 0; (now = Now) < end; Read())
			if (now >= next)
			{
				next = now + Glance;
				foreach (var extra in all)
					extra.Act(now);
			}
	}

	/// <summary>Reads what has come, or waits a moment for it.</summary>
	void Read()
	{
		if (woken.IsEmpty)
			bell.WaitOne(1);
		for (var count = woken.Count; count > 0 && woken.TryDequeue(out var extra); count--)
			extra.Read();
	}

	sealed class Extra
	{
		readonly Extras others;
		readonly IPipe pipe;
		readonly byte[] buffer = new byte[70000];
		int head, end;
		uint id;
		Extra? opponent;
		long came, nextCommand, nextPulse;

		/// <summary>As keeper: when the round began; 0 for a shooter.</summary>
		long begun;

		/// <summary>And when he sent his last reports, by their frames.</summary>
		readonly long[] sent = new long[64];

		public bool IsReady { get; private set; }

		public bool IsPlaying { get; private set; }

		public string Key { get; private set; } = "";

		/// <summary>When the last answer to a sign of life came.</summary>
		public long Answered { get; private set; }

		/// <summary>Otherwise it is a fault, and ends everything.</summary>
		public bool MayBeCutOff { get; init; }

		public bool IsCutOff { get; private set; }

		public Extra(Extras others, IPipe pipe)
		{
			(this.others, this.pipe) = (others, pipe);
			// People don't move in step.
			nextCommand = Now + others.all.Count * 997 % Pause;
			nextPulse = Now + others.all.Count * 997 * 100 % Pulse;
			while (pipe.State == PipeState.Connecting)
				Thread.Yield();
			Await();
		}

		void Await() => pipe.NotifyWhenReady(() =>
		{
			came = Now;
			others.woken.Enqueue(this);
			others.bell.Set();
		});

		public void Send(params IMessage[] messages)
		{
			foreach (var message in messages)
				pipe.Write(Coder.Encode(message));
		}

		public void Read()
		{
			for (int count; (count = pipe.Read(buffer.AsSpan(end))) > 0;)
			{
				end += count;
				foreach (var message in Coder.DecodeMessage(buffer, ref head, ref end))
					Take(message);
			}
			IsCutOff = pipe.State == PipeState.Closed;
			if (IsCutOff && MayBeCutOff)
				return;
			if (IsCutOff)
				throw new IOException($"The server closed a player's connection. {pipe.Fault}");
			Await();
		}

		void Take(IMessage message)
		{
			switch (message)
			{
				case LoginMsg login:
					others.byId[id = login.Id] = this;
					Key = login.DeviceToken;
					break;
				case HeartBeatBack:
					Answered = came;
					break;
				case PushPlayerDataMsg { Data.Id: var other } when other != id && others.byId.TryGetValue(other, out var found):
					opponent = found;
					break;
				case JerseyNumberRecordsMsg:
					IsReady = true;
					break;
				case StartGameMsg:
					Send(new PlayerIntroFinishedMsg());
					break;
				case StartKeepingMsg:
					begun = Now;
					IsPlaying = true;
					break;
				case StartShootingMsg:
					IsPlaying = true;
					break;
				case KeeperProgressMsg progress:
					// A second one may have come since the first one woke him.
					var told = opponent!.sent[progress.FrameId % sent.Length];
					others.Delays.Add(((came >= told ? came : Now) - told) / 1000.0);
					break;
			}
		}

		/// <summary>Sends what is due.</summary>
		public void Act(long now)
		{
			if (now >= nextPulse)
			{
				nextPulse += Rounded(now - nextPulse, Pulse);
				Send(new HeartBeat());
			}
			if (begun == 0 || now < nextCommand)
				return;

			nextCommand += Rounded(now - nextCommand, Pause);
			var frame = (uint)((now - begun) * FrameRate / 1_000_000);
			sent[frame % sent.Length] = Now;
			Send(new KeeperProgressMsg { FrameId = frame });
		}

		/// <summary>Whoever is late keeps his place among the others.</summary>
		static long Rounded(long late, long pause) => (late / pause + 1) * pause;
	}
}
