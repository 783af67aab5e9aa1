using System.Collections.Concurrent;
using Base;

namespace Server;

/// <summary>Keeps the players' links and hands every message to its handler.</summary>
sealed class GameServer : IDisposable
{
	/// <summary>A link that reads nothing keeps this much of the server's memory at most.</summary>
	const int MaxUnsentBytes = 4 << 20;

	/// <summary>A player who looks away may be silent for long: the game sends no sign of life while it is frozen.</summary>
	const int MaxSilence = 10 * 60 * 1000;

	/// <summary>Links over which nobody plays, in all and from one address. The oldest ones go first.</summary>
	const int MaxIdle = 1000, MaxIdlePerAddress = 200;

	/// <summary>Milliseconds for which a caller may take his time before he counts as idle.</summary>
	const int LoginTime = 5000;

	/// <summary>Seconds between two looks for links that are silent or too many.</summary>
	const int CheckInterval = 5;

	/// <summary>Milliseconds of a turn, and how many clocks and strangers have in any case, however much the players say.</summary>
	const double StepTime = 20, GuaranteedTime = 5;

	readonly IPipeListener listener;
	readonly World world;
	readonly Handlers handlers;
	readonly Action ring;

	/// <summary>The oldest first.</summary>
	readonly OrderedDictionary<int, Session> sessions = [];

	/// <summary>Sessions with news, in the order in which it came: those over which somebody plays, and all others.</summary>
	readonly ConcurrentQueue<Session> withPlayer = [], withoutPlayer = [];

	/// <summary>So many players' news came before the clocks rang last, and are still to be heard before they ring again.</summary>
	int pendingPlayers;

	int connectionCount;

	public int Port => listener.Port;

	public bool IsFull => listener.IsFull;

	/// <param name="ring">Wakes the server's thread for another step.</param>
	public GameServer(ServerOptions options, INetwork network, World world, Action ring)
	{
		(this.world, this.ring) = (world, ring);
		handlers = new(world);
		listener = network.Listen(options.Host, options.GamePort, ring);
		world.Scheduler.After(CheckInterval, CheckConnections);
	}

	/// <summary>
	/// A short turn, so that the first ones get their answers while thousands wait. Players' news comes first, then the clocks: nobody is
	/// late whose word lies here unread. Strangers come last; what they are told when they log in is much.
	/// </summary>
	public void Step()
	{
		Accept();
		var turn = world.StartTimeSlice(StepTime);
		if (pendingPlayers == 0)
			pendingPlayers = withPlayer.Count;
		for (; pendingPlayers > 0 && !turn.IsOver && withPlayer.TryDequeue(out var player); pendingPlayers--)
			Serve(player);
		var share = world.StartTimeSlice(GuaranteedTime);
		while (pendingPlayers == 0 && !(turn.IsOver && share.IsOver) && world.Scheduler.NextDue() is { } action)
			world.Do("clock", action);
		share = world.StartTimeSlice(GuaranteedTime);
		for (var count = withoutPlayer.Count; count > 0 && !(turn.IsOver && share.IsOver) && withoutPlayer.TryDequeue(out var stranger); count--)
			Serve(stranger);
		if (!withPlayer.IsEmpty || !withoutPlayer.IsEmpty)
			ring();

		// Nobody may hear of what is not stored: without the disk all links close.
		if (!world.Commit())
			Disconnect(sessions.Values);
		foreach (var session in world.SessionsToFlush)
		{
			session.Flush();
			if (session.Pipe.Unsent > MaxUnsentBytes)
				session.Pipe.Dispose();
		}
		world.SessionsToFlush.Clear();
	}

	void Accept()
	{
		while (listener.Accept() is { } pipe)
		{
			Session session = new(world, pipe, ++connectionCount) { LastReceived = world.Milliseconds };
			sessions.Add(connectionCount, session);
			WaitForData(session);
			if (!listener.IsFull)
				continue;

			ring();
			break;
		}
	}

	void WaitForData(Session session) => session.Pipe.NotifyWhenReady(() =>
	{
		session.HasUnreadData = true;
		(session.HasNoPlayer ? withoutPlayer : withPlayer).Enqueue(session);
		ring();
	});

	void Serve(Session session)
	{
		if (!sessions.ContainsKey(session.ConnectionNumber))
			return;

		session.HasUnreadData = false;
		Read(session);
		if (session.Pipe.State == PipeState.Closed)
			Close(session);
		else
			WaitForData(session);
	}

	/// <summary>Links over which nobody plays. Whose login lies here unread is no idler.</summary>
	IEnumerable<Session> IdleSessions => sessions.Values.Where(static s => s is { HasNoPlayer: true, HasUnreadData: false });

	void DropExcessIdle()
	{
		Session[] idle = [.. IdleSessions.Where(s => world.Milliseconds - s.LastReceived > LoginTime)];
		foreach (var one in idle.GroupBy(static s => s.Address))
			Disconnect(one.SkipLast(MaxIdlePerAddress));
		Disconnect(idle.SkipLast(MaxIdle));
	}

	void CheckConnections()
	{
		Disconnect(sessions.Values.Where(s => !s.HasUnreadData && world.Milliseconds - s.LastReceived > MaxSilence));
		DropExcessIdle();
		world.Scheduler.After(CheckInterval, CheckConnections);
	}

	/// <summary>Drops the older half of the links over which nobody plays.</summary>
	public void DropIdle()
	{
		Session[] idle = [.. IdleSessions];
		Disconnect(idle.Take((idle.Length + 1) / 2));
	}

	/// <summary>The end of a link is news too: the next step forgets its session.</summary>
	static void Disconnect(IEnumerable<Session> some)
	{
		foreach (var session in some)
			session.Pipe.Dispose();
	}

	void Read(Session session)
	{
		try
		{
			for (var more = true; more;)
			{
				more = session.Reader.Fill(session.Pipe);
				while (session.Reader.Next(out var frame))
					HandleFrame(session, frame);
			}
		}
		catch (InvalidDataException e)
		{
			Log.Warn($"Closed the connection to {session.Address}: {e.Message}");
			session.Pipe.Dispose();
		}
	}

	/// <exception cref="InvalidDataException">The link sends far too much.</exception>
	void HandleFrame(Session session, FrameReader.Frame frame)
	{
		session.LastReceived = world.Milliseconds;
		var handler = handlers.Find(frame.Code);
		switch (session.Limit.Count(session.LastReceived, world.Scheduler.StalledTime, handler is { Frequent: true }))
		{
			case RequestLimit.Verdict.Refused:
				return;
			case RequestLimit.Verdict.Closed:
				throw new InvalidDataException("too many requests");
		}

		// The game never compresses what it sends.
		if (handler == null || frame.Compressed)
			return;

		var isHeard = session.Replaced ? handler is Heartbeat : handler.BeforeLogin || session.PlayerId != 0;
		if (isHeard && !world.Do($"{(OPCODE_GAME)frame.Code} from player {session.PlayerId}", () => handler.Handle(session, frame.Body.Span)))
			world.Do("refusal", () => handler.Fail(session));
	}

	void Close(Session session)
	{
		sessions.Remove(session.ConnectionNumber);
		session.Pipe.Dispose();
		if (world.Online.GetValueOrDefault(session.PlayerId) == session)
			world.Do("leaving", () => world.Accounts.EndSession(session));
	}

	public void Dispose()
	{
		// Matches that are still open get no loser: the stakes go back at the next login.
		world.Do("stopping", () =>
		{
			foreach (var player in world.Online.Keys)
			{
				world.Matches.Of(player)?.EndIfDecided();
				world.Players[player].LastSeen = world.Now;
			}
		});
		world.Commit();
		Disconnect(sessions.Values);
		listener.Dispose();
	}
}
