namespace Server;

/// <summary>
/// Keeps track of the watched videos and ad tickets for which the player can still get a reward. The server can't see whether a video was
/// really watched, so it checks how long ago the video started and ended.
/// </summary>
sealed class VideoCredits(World world)
{
	/// <summary>
	/// How soon after its start a video counts as watched, and how long after its end the player can get the reward, in seconds.
	/// </summary>
	readonly double[] seconds = world.Settings.Numbers("StartWatchVideo", "seconds");
	readonly List<SpecialTicket> tickets = [];
	bool isRunning;
	long dayOfOffers;
	double rewardFrom = double.MaxValue, rewardUntil;

	double ActiveSeconds => world.ActiveMilliseconds / 1000.0;

	/// <summary>Called when the player starts to watch a video.</summary>
	/// <param name="dayOfOffers">The day of the daily offers that the client shows</param>
	public void OnVideoStarted(long dayOfOffers)
	{
		// The client also reports the start of a video when the player switches to another window. Ignore this if a video is already
		// running.
		if (isRunning && rewardFrom < double.MaxValue)
			return;
		isRunning = true;
		rewardFrom = ActiveSeconds + seconds[0];
		rewardUntil = double.MaxValue;
		this.dayOfOffers = dayOfOffers;
	}

	public void OnVideoEnded()
	{
		if (isRunning)
			rewardUntil = ActiveSeconds + seconds[1];
		isRunning = false;
	}

	/// <summary>Adds an ad ticket, which counts like a watched video.</summary>
	/// <param name="kind">The kind of video that the ticket replaces, or None for all kinds</param>
	public void AddTicket(SpecialTicket kind = SpecialTicket.None) => tickets.Add(kind);

	/// <summary>When the player disconnects, gives back the ad tickets that they have redeemed without getting a reward.</summary>
	public void ReturnTickets(Player player)
	{
		foreach (var kind in tickets)
			if (kind == SpecialTicket.None)
				player.AdTickets++;
			else
				player.SpecialTickets[(int)kind] = player.SpecialTickets.GetValueOrDefault((int)kind) + 1;
		tickets.Clear();
	}

	/// <summary>
	/// Whether the client still showed yesterday's daily offers when the player started the last video. If so, they still apply to it.
	/// </summary>
	public bool BeganWithOldOffers => rewardFrom < double.MaxValue && dayOfOffers < world.Day;

	/// <summary>Whether the player has redeemed a general ad ticket, with which they can skip any video and still get its reward.</summary>
	public bool HasTicket => tickets.Contains(SpecialTicket.None);

	/// <summary>Whether the player used a ticket for their last reward instead of watching a video.</summary>
	public bool UsedTicket { get; private set; }

	/// <summary>
	/// Pays for a reward with an ad ticket or, if the player has none, with the last watched video. Returns false if the player has
	/// neither.
	/// </summary>
	/// <param name="isForever">
	/// Whether the player has a permanent ad ticket, which replaces all videos of this kind and is never used up
	/// </param>
	public bool TryUse(SpecialTicket kind, bool isForever)
	{
		UsedTicket = isForever || tickets.Remove(kind) || tickets.Remove(SpecialTicket.None);
		if (UsedTicket)
			return true;
		if (ActiveSeconds < rewardFrom || ActiveSeconds > rewardUntil)
			return false;

		rewardFrom = double.MaxValue;
		return true;
	}
}
