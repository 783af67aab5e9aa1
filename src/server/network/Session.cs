using System.Buffers;
using Base;
using Google.Protobuf;
using Zt4Proto;

namespace Server;

/// <summary>A connection to the game server and, after the login, its player.</summary>
sealed class Session(World world, IPipe pipe, int number)
{
	readonly List<byte[]> queuedFrames = [];

	public FrameReader Reader { get; } = new();

	public IPipe Pipe => pipe;

	public int ConnectionNumber { get; } = number;

	public string Address { get; } = pipe.Peer;

	/// <summary>The player's id, or 0 before the login.</summary>
	public uint PlayerId { get; set; }

	/// <summary>The player's database record, which is only valid during the current request.</summary>
	public Player Player => world.Players[PlayerId];

	/// <summary>When the last message from the client arrived, in milliseconds of the server's clock.</summary>
	public long LastReceived { get; set; }

	/// <summary>Whether the client has been silent for so long that the connection is probably dead.</summary>
	public bool IsUnresponsive => world.ActiveMilliseconds - LastReceived > 30_000;

	/// <summary>The account key with which the player logged in.</summary>
	public string AccountKey { get; set; } = "";

	/// <summary>
	/// The account that the client has used to log in through an external sign-in service, if this account isn't linked to a player yet.
	/// The server links the account to the next player who registers on this connection.
	/// </summary>
	public (AccontType Kind, string Account)? VerifiedAccount { get; set; }

	/// <summary>
	/// Whether the client has loaded the player's profile. Don't send updates before that, because the client receives all current data
	/// together with the profile.
	/// </summary>
	public bool HasLoadedProfile { get; set; }

	/// <summary>Whether the client confirms the rewards that it receives. Older versions don't.</summary>
	public bool CanConfirmRewards { get; set; }

	/// <summary>The stadium that the hub shows, from 1.</summary>
	public int ViewedStadium { get; set; } = 1;

	/// <summary>The stadium of the player's next match, from 1.</summary>
	public int Stadium { get; set; } = 1;

	/// <summary>
	/// Whether the player has logged in again on a newer connection, for example on another device. This connection stays open if its
	/// client still responds, because the client would otherwise keep reconnecting.
	/// </summary>
	public bool Replaced { get; set; }

	/// <summary>
	/// Whether this connection has no player: either no player has logged in yet, or the player has logged in again on a newer connection.
	/// </summary>
	public bool HasNoPlayer => PlayerId == 0 || Replaced;

	/// <summary>
	/// Whether anything has happened on the connection since it was last read, such as new data or a disconnect. Can be set from any
	/// thread.
	/// </summary>
	public bool HasUnreadData
	{
		get => Volatile.Read(ref hasUnreadData);
		set => Volatile.Write(ref hasUnreadData, value);
	}

	bool hasUnreadData;

	/// <summary>
	/// The day of the daily offers that the client has loaded. If a new day has begun since then, purchases are refused, because the prices
	/// may have changed.
	/// </summary>
	public long ShownOffersDay { get; set; }

	public RequestLimit Limit { get; } = new(world.Scheduler.StalledTime);

	public VideoCredits Videos { get; } = new(world);

	/// <summary>Redeems a watched video or an ad ticket for a reward. Returns false if the player has neither.</summary>
	public bool TryUseVideo(SpecialTicket kind = SpecialTicket.None) =>
		Videos.TryUse(kind, isForever: Player.SpecialTickets.GetValueOrDefault((int)kind) < 0);

	/// <summary>
	/// Returns true if the player uses a feature for the first time, and remembers that they have used it. The first time is free. After
	/// that, most features require a watched video.
	/// </summary>
	public bool TryTakeFreeFirstUse(string feature)
	{
		var freeFirstUses = Player.Awards.FreeFirstUses;
		if (freeFirstUses.Contains(feature))
			return false;

		freeFirstUses.Add(feature);
		return true;
	}

	/// <summary>A player who hasn't opened the hub for this many seconds counts as having been away.</summary>
	const int AbsenceTime = 180;

	readonly List<Action> waitingForHub = [];
	bool isInHub;

	/// <summary>When the player last opened the hub, in milliseconds of the server's clock.</summary>
	long? hubOpenedAt;

	/// <summary>Called when the player opens the hub.</summary>
	public void EnterHub()
	{
		isInHub = true;
		// A player who keeps returning from the menus without accepting an invitation is ignoring it. One who has played the career or has
		// been away may accept the next one.
		if (world.Matches.InCareer.Remove(PlayerId) || hubOpenedAt == null || world.ActiveMilliseconds - hubOpenedAt > 1000 * AbsenceTime)
			world.Matchmaker.NoteReturn(PlayerId);
		hubOpenedAt = world.ActiveMilliseconds;
		world.LevelChests.OnMatchLeft(Player, wasInterrupted: world.Matchmaker.IsInvited(PlayerId));
		if (world.Careers.RefundUnusedEnergy(Player))
			Send(new PveGainEnergyMsg { Count = Player.Career.Energy });
		Action[] waiting = [.. waitingForHub];
		waitingForHub.Clear();
		foreach (var action in waiting)
			action();
	}

	public void LeaveHub() => isInHub = false;

	/// <summary>Waits until the player is in the hub, then runs an action that opens a window on their client.</summary>
	public void WhenInHub(Action action)
	{
		if (isInHub)
			action();
		else
			waitingForHub.Add(action);
	}

	/// <summary>Sends a message to the client after the changes of the current request have been saved.</summary>
	public void Send(IMessage message) => Send(FrameWriter.Write(message));

	/// <summary>Sends a message that never changes, such as a content table, and encodes it only once.</summary>
	public void SendCached(IMessage message)
	{
		if (!world.CachedFrames.TryGetValue(message, out var frame))
			world.CachedFrames[message] = frame = FrameWriter.Write(message);
		Send(frame);
	}

	/// <summary>Sends a message that is already encoded. This way, a message for many players only needs to be encoded once.</summary>
	public void Send(byte[] frame) => world.Outbox.Add((this, frame));

	public void QueueFrame(byte[] frame)
	{
		if (queuedFrames.Count == 0)
			world.SessionsToFlush.Add(this);
		queuedFrames.Add(frame);
	}

	/// <summary>Sends all queued messages to the client in a single write.</summary>
	public void Flush()
	{
		if (queuedFrames is [var singleFrame])
			pipe.Write(singleFrame);
		else
		{
			var combined = ArrayPool<byte>.Shared.Rent(queuedFrames.Sum(static f => f.Length));
			var length = 0;
			foreach (var frame in queuedFrames)
			{
				frame.CopyTo(combined, length);
				length += frame.Length;
			}
			pipe.Write(combined.AsSpan(0, length));
			ArrayPool<byte>.Shared.Return(combined);
		}
		queuedFrames.Clear();
	}
}
