using Base;
using Zt4Proto;

namespace Server;

/// <summary>Keeps the players' links and hands every message to its handler.</summary>
sealed class GameServer : IDisposable
{
	/// <summary>A link that reads nothing keeps this much of the server's memory at most.</summary>
	const int MostUnsent = 4 << 20;

	/// <summary>A player who looks away may be silent for long: the game sends no sign of life while it is frozen.</summary>
	const int MostSilent = 10 * 60 * 1000;

	/// <summary>Links over which nobody plays, in all and from one address. The oldest ones go first.</summary>
	const int MostIdle = 1000, MostIdleOfOne = 200;

	readonly IPipeListener listener;
	readonly World world;
	readonly Handlers handlers;
	readonly List<Session> sessions = [];
	int links;

	public int Port => listener.Port;

	public bool IsFull => listener.IsFull;

	public GameServer(ServerOptions options, INetwork network, World world)
	{
		this.world = world;
		handlers = new(world);
		listener = network.Listen(options.Host, options.GamePort);
	}

	public void Step()
	{
		var before = links;
		while (listener.Accept() is { } pipe)
		{
			sessions.Add(new(world, pipe, ++links) { LastHeard = world.Milliseconds });
			if (listener.IsFull)
				break;
		}
		if (links > before)
			DropCrowd();

		while (world.Agenda.Due() is { } action)
			world.Do("clock", action);
		foreach (var session in sessions)
			Read(session);

		// Nobody may hear of what is not stored: without the disk all links close.
		var isStored = world.Commit();
		foreach (var session in sessions)
			if (isStored)
				session.Flush();
			else
				session.Pipe.Dispose();

		for (var i = sessions.Count - 1; i >= 0; i--)
			if (IsOver(sessions[i]))
				Close(i);
	}

	void DropCrowd()
	{
		Session[] idle = [.. sessions.Where(static s => s.IsIdle)];
		foreach (var one in idle.GroupBy(static s => s.Address))
			Drop(one.SkipLast(MostIdleOfOne));
		Drop(idle.SkipLast(MostIdle));
	}

	/// <summary>Drops the older half of the links over which nobody plays.</summary>
	public void MakeRoom()
	{
		Session[] idle = [.. sessions.Where(static s => s.IsIdle)];
		Drop(idle.Take((idle.Length + 1) / 2));
	}

	static void Drop(IEnumerable<Session> some)
	{
		foreach (var session in some)
			session.Pipe.Dispose();
	}

	void Read(Session session)
	{
		try
		{
			while (session.Reader.Fill(session.Pipe))
				while (session.Reader.Next(out var frame))
					Take(session, frame);
		}
		catch (InvalidDataException e)
		{
			Log.Warn($"link from {session.Address} closed: {e.Message}");
			session.Pipe.Dispose();
		}
	}

	/// <exception cref="InvalidDataException">The link sends far too much.</exception>
	void Take(Session session, FrameReader.Frame frame)
	{
		session.LastHeard = world.Milliseconds;
		var handler = handlers.Find(frame.Code);
		switch (session.Limit.Count(session.LastHeard, handler is { Frequent: true }))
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

	bool IsOver(Session session) =>
		session.Pipe.State == PipeState.Closed
		|| session.Pipe.Unsent > MostUnsent
		|| world.Milliseconds - session.LastHeard > MostSilent;

	void Close(int index)
	{
		var session = sessions[index];
		sessions.RemoveAt(index);
		session.Pipe.Dispose();
		if (world.Online.GetValueOrDefault(session.PlayerId) == session)
			world.Do("leaving", () => world.Accounts.Leave(session));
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
		foreach (var session in sessions)
			session.Pipe.Dispose();
		listener.Dispose();
	}
}
