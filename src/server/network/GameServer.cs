using System.Collections.Concurrent;
using Base;

namespace Server;

/// <summary>Accepts the clients' game connections and passes every message to its handler.</summary>
sealed class GameServer : IDisposable
{
	/// <summary>How many bytes may be waiting to be sent to a client before its connection is closed.</summary>
	const int MaxUnsentBytes = 4 << 20;

	/// <summary>
	/// How many milliseconds a client may stay silent before its connection is closed. The limit is high, because clients send no
	/// heartbeats while their window is frozen.
	/// </summary>
	const int MaxSilence = 10 * 60 * 1000;

	/// <summary>How many connections without a logged-in player are allowed in total.</summary>
	const int MaxIdle = 1000;

	/// <summary>How many connections without a logged-in player are allowed per network address.</summary>
	const int MaxIdlePerAddress = 200;

	/// <summary>How many milliseconds players have to log in before the server may close their connection.</summary>
	const int LoginTime = 5000;

	/// <summary>How often the server closes silent and excess connections, in seconds.</summary>
	const int CheckInterval = 5;

	/// <summary>How long the server handles messages and timers before it sends the responses, in milliseconds.</summary>
	const double StepTime = 20;

	/// <summary>
	/// The minimum time for running timers in each server step, in milliseconds. If messages of logged-in players are still waiting, the
	/// timers run in a later step instead.
	/// </summary>
	const double MinTimerTime = 5;

	/// <summary>The minimum time for handling new connections in each server step, in milliseconds.</summary>
	const double MinNewConnectionTime = 5;

	readonly IPipeListener listener;
	readonly World world;
	readonly Handlers handlers;
	readonly Action wakeUp;

	/// <summary>All sessions by connection number, oldest first.</summary>
	readonly OrderedDictionary<int, Session> sessions = [];

	/// <summary>Sessions with unread messages, in two queues because logged-in players are handled first.</summary>
	readonly ConcurrentQueue<Session> playersWithData = [], newcomersWithData = [];

	/// <summary>
	/// How many more sessions the server must handle before it runs timers. If timers ran earlier, a player could miss a time limit
	/// although their message had already arrived.
	/// </summary>
	int sessionsBeforeTimers;

	int connectionCount;

	public int Port => listener.Port;

	public bool IsFull => listener.IsOutOfHandles;

	/// <param name="wakeUp">Called to wake the server's thread when there is something to do</param>
	public GameServer(ServerOptions options, INetwork network, World world, Action wakeUp)
	{
		(this.world, this.wakeUp) = (world, wakeUp);
		handlers = new(world);
		listener = network.Listen(options.Host, options.GamePort, wakeUp);
		world.Scheduler.After(CheckInterval, CheckConnections);
	}

	/// <summary>
	/// Handles waiting messages and timers, then saves the changes and sends the responses. If there is too much to do, the rest has to
	/// wait for the next call.
	/// </summary>
	public void Step()
	{
		Accept();
		var stepSlice = world.StartTimeSlice(StepTime);
		if (sessionsBeforeTimers == 0)
			sessionsBeforeTimers = playersWithData.Count;
		// Handle logged-in players first, because their time limits in a match continue while their messages are waiting.
		for (; sessionsBeforeTimers > 0 && !stepSlice.IsOver && playersWithData.TryDequeue(out var playerSession); sessionsBeforeTimers--)
			Serve(playerSession);
		var minimumSlice = world.StartTimeSlice(MinTimerTime);
		while (sessionsBeforeTimers == 0 && !(stepSlice.IsOver && minimumSlice.IsOver) && world.Scheduler.NextDue() is { } action)
			world.RunRequest("timer", action);
		minimumSlice = world.StartTimeSlice(MinNewConnectionTime);
		// Handle new connections last, because a login takes much longer than other requests.
		for (var count = newcomersWithData.Count;
			count > 0 && !(stepSlice.IsOver && minimumSlice.IsOver) && newcomersWithData.TryDequeue(out var newSession);
			count--)
			Serve(newSession);
		if (!playersWithData.IsEmpty || !newcomersWithData.IsEmpty)
			wakeUp();

		// If saving fails, close all connections, because clients must not receive unsaved results.
		if (!world.Commit())
			Disconnect(sessions.Values);
		foreach (var session in world.SessionsToFlush)
		{
			session.Flush();
			if (session.Pipe.UnsentBytes > MaxUnsentBytes)
				session.Pipe.Dispose();
		}
		world.SessionsToFlush.Clear();
	}

	void Accept()
	{
		while (listener.Accept() is { } pipe)
		{
			Session session = new(world, pipe, ++connectionCount) { LastReceived = world.ActiveMilliseconds };
			sessions.Add(connectionCount, session);
			WaitForData(session);
			if (!listener.IsOutOfHandles)
				continue;

			wakeUp();
			break;
		}
	}

	void WaitForData(Session session) => session.Pipe.NotifyWhenReady(() =>
	{
		session.HasUnreadData = true;
		(session.HasNoPlayer ? newcomersWithData : playersWithData).Enqueue(session);
		wakeUp();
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

	/// <summary>Sessions without a logged-in player, except those with unread data, such as a login message.</summary>
	IEnumerable<Session> IdleSessions => sessions.Values.Where(static s => s is { HasNoPlayer: true, HasUnreadData: false });

	void DropExcessIdle()
	{
		Session[] idle = [.. IdleSessions.Where(s => world.ActiveMilliseconds - s.LastReceived > LoginTime)];
		foreach (var group in idle.GroupBy(static s => s.Address))
			Disconnect(group.SkipLast(MaxIdlePerAddress));
		Disconnect(idle.SkipLast(MaxIdle));
	}

	void CheckConnections()
	{
		Disconnect(sessions.Values.Where(s => !s.HasUnreadData && world.ActiveMilliseconds - s.LastReceived > MaxSilence));
		DropExcessIdle();
		world.Scheduler.After(CheckInterval, CheckConnections);
	}

	/// <summary>Closes the older half of the connections without a logged-in player, to make room for new ones.</summary>
	public void DropIdle()
	{
		Session[] idle = [.. IdleSessions];
		Disconnect(idle.Take((idle.Length + 1) / 2));
	}

	/// <summary>Closes the connections of the given sessions. The sessions themselves are removed in a later step of the server.</summary>
	static void Disconnect(IEnumerable<Session> closed)
	{
		foreach (var session in closed)
			session.Pipe.Dispose();
	}

	void Read(Session session)
	{
		try
		{
			for (var more = true; more;)
			{
				more = session.Reader.Fill(session.Pipe);
				while (session.Reader.TryRead(out var frame))
					HandleFrame(session, frame);
			}
		}
		catch (InvalidDataException e)
		{
			Log.Warn($"Closed the connection to {session.Address}: {e.Message}");
			session.Pipe.Dispose();
		}
	}

	/// <exception cref="InvalidDataException">Thrown if the client sends far too many messages.</exception>
	void HandleFrame(Session session, FrameReader.Frame frame)
	{
		session.LastReceived = world.ActiveMilliseconds;
		var handler = handlers.Find(frame.Code);
		switch (session.Limit.CountMessage(session.LastReceived, world.Scheduler.StalledTime, handler is { IsFrequent: true }))
		{
			case RequestLimit.Verdict.Refused:
				return;
			case RequestLimit.Verdict.Closed:
				throw new InvalidDataException("too many requests");
		}

		// Clients never send compressed messages.
		if (handler == null || frame.Compressed)
			return;

		var isAccepted = session.Replaced ? handler is Heartbeat : handler.BeforeLogin || session.PlayerId != 0;
		var description = $"{(OPCODE_GAME)frame.Code} from player {session.PlayerId}";
		if (isAccepted && !world.RunRequest(description, () => handler.Handle(session, frame.Body.Span)))
			world.RunRequest("error reply", () => handler.Fail(session));
	}

	void Close(Session session)
	{
		sessions.Remove(session.ConnectionNumber);
		session.Pipe.Dispose();
		if (world.Online.GetValueOrDefault(session.PlayerId) == session)
			world.RunRequest("disconnect", () => world.Accounts.EndSession(session));
	}

	public void Dispose()
	{
		// When the server stops, only end matches that already have a winner. All other players get their stakes back at their next login.
		world.RunRequest("shutdown", () =>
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
