using System.Buffers;
using Base;
using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>One link to the game server, and from its login on one player.</summary>
sealed class Session(World world, IPipe pipe, int number)
{
	readonly List<byte[]> outgoing = [];

	public FrameReader Reader { get; } = new();

	public IPipe Pipe => pipe;

	/// <summary>Tells links apart; 1 for the first.</summary>
	public int ConnectionNumber { get; } = number;

	public string Address { get; } = pipe.Peer;

	/// <summary>0 before the login.</summary>
	public uint PlayerId { get; set; }

	/// <summary>The player, to be read and changed within the present request.</summary>
	public Player Player => world.Players[PlayerId];

	/// <summary>When the last frame came, in Unix milliseconds.</summary>
	public long LastReceived { get; set; }

	/// <summary>Nothing has come for so long that the link is dead, or its machine asleep: what is told now is lost.</summary>
	public bool IsUnresponsive => world.Milliseconds - LastReceived > 30_000;

	/// <summary>The key that the player logged in with.</summary>
	public string Key { get; set; } = "";

	/// <summary>An account of a sign-in service that he has proven to be his, and that is bound to the player whom he registers next.</summary>
	public (AccontType Kind, string Account)? VerifiedAccount { get; set; }

	/// <summary>The game knows its player; what is pushed earlier would be lost.</summary>
	public bool HasProfile { get; set; }

	/// <summary>The stadium on the hub's screen.</summary>
	public int ViewedStadium { get; set; } = 1;

	/// <summary>The stadium chosen for the next match.</summary>
	public int Stadium { get; set; } = 1;

	/// <summary>Another device has taken the player over. The link stays, or its owner would come back for ever.</summary>
	public bool Replaced { get; set; }

	/// <summary>Nobody plays over this link.</summary>
	public bool HasNoPlayer => PlayerId == 0 || Replaced;

	/// <summary>Something has come over it, or happened to it, that was not looked at yet. Any thread may say so.</summary>
	public bool HasUnreadData
	{
		get => Volatile.Read(ref hasNews);
		set => Volatile.Write(ref hasNews, value);
	}

	bool hasNews;

	/// <summary>The day whose offers he was shown last. What he buys is sold at the prices that he saw, or not at all.</summary>
	public long ShownOffersDay { get; set; }

	public RequestLimit Limit { get; } = new(world.Scheduler.StalledTime);

	public VideoCredits Videos { get; } = new(world);

	/// <summary>Uses up a watched video or a ticket; who holds one for ever for this kind needs neither.</summary>
	public bool TryUseVideo(SpecialTicket kind = SpecialTicket.None) =>
		Videos.TryUse(kind, isForever: Player.SpecialTickets.GetValueOrDefault((int)kind) < 0);

	/// <summary>True once for each thing that the guides promise without a video.</summary>
	public bool ClaimFirstTime(string what)
	{
		var firsts = Player.Awards.Firsts;
		if (firsts.Contains(what))
			return false;

		firsts.Add(what);
		return true;
	}

	readonly List<Action> waitingForHub = [];
	bool isInHub;

	/// <summary>The hub is open: windows that have waited for it may come.</summary>
	public void EnterHub()
	{
		isInHub = true;
		world.Matches.InCareer.Remove(PlayerId);
		world.LevelChests.OnMatchLeft(Player, isCalled: world.Matchmaker.IsAwaited(PlayerId));
		if (world.Careers.RefundUnusedEnergy(Player))
			Send(new PveGainEnergyMsg { Count = Player.Career.Energy });
		Action[] waiting = [.. waitingForHub];
		waitingForHub.Clear();
		foreach (var action in waiting)
			action();
	}

	public void LeaveHub() => isInHub = false;

	/// <summary>Does something that opens a window of the game by itself, now or when the hub opens next.</summary>
	public void WhenInHub(Action action)
	{
		if (isInHub)
			action();
		else
			waitingForHub.Add(action);
	}

	/// <summary>Queues a message; it leaves when everything that the present request changes is stored.</summary>
	public void Send(IMessage message) => Send(FrameWriter.Write(message));

	/// <summary>For a catalogue, which never changes: it is written once.</summary>
	public void SendCached(IMessage message)
	{
		if (!world.CachedFrames.TryGetValue(message, out var frame))
			world.CachedFrames[message] = frame = FrameWriter.Write(message);
		Send(frame);
	}

	/// <summary>For a message that goes to many: it is written once.</summary>
	public void Send(byte[] frame) => world.Outbox.Add((this, frame));

	public void QueueFrame(byte[] frame)
	{
		if (outgoing.Count == 0)
			world.SessionsToFlush.Add(this);
		outgoing.Add(frame);
	}

	/// <summary>Writes once, however much it is.</summary>
	public void Flush()
	{
		if (outgoing is [var only])
			pipe.Write(only);
		else
		{
			var all = ArrayPool<byte>.Shared.Rent(outgoing.Sum(static f => f.Length));
			var length = 0;
			foreach (var frame in outgoing)
			{
				frame.CopyTo(all, length);
				length += frame.Length;
			}
			pipe.Write(all.AsSpan(0, length));
			ArrayPool<byte>.Shared.Return(all);
		}
		outgoing.Clear();
	}
}
