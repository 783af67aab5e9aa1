namespace Server;

/// <summary>
/// A watched video earns one reward. Nobody can prove that a video ran to its end,
/// so the reward counts from a few seconds after its start until a while after its end.
/// </summary>
sealed class VideoCredits(World world)
{
	readonly double[] seconds = world.Settings.Numbers("StartWatchVideo", "seconds");
	readonly List<SpecialTicket> tickets = [];
	bool isRunning;
	long day;
	double from = double.MaxValue, until;

	double Now => world.Milliseconds / 1000.0;

	/// <summary>A second start during a video is a player who looks at another window. The video runs on.</summary>
	public void OnVideoStarted()
	{
		if (isRunning && from < double.MaxValue)
			return;
		isRunning = true;
		from = Now + seconds[0];
		until = double.MaxValue;
		day = world.Day;
	}

	public void OnVideoEnded()
	{
		if (isRunning)
			until = Now + seconds[1];
		isRunning = false;
	}

	/// <summary>A ticket stands for a video.</summary>
	/// <param name="kind">none for those that replace any</param>
	public void AddTicket(SpecialTicket kind = SpecialTicket.None) => tickets.Add(kind);

	/// <summary>The link ends: tickets for which nothing was given are the player's again.</summary>
	public void ReturnTickets(Player player)
	{
		foreach (var kind in tickets)
			if (kind == SpecialTicket.None)
				player.AdTickets++;
			else
				player.SpecialTickets[(int)kind] = player.SpecialTickets.GetValueOrDefault((int)kind) + 1;
		tickets.Clear();
	}

	/// <summary>Whether the video that earns the next reward began on an earlier day.</summary>
	public bool BeganBeforeMidnight => from < double.MaxValue && day < world.Day;

	/// <summary>The next reward can be paid by one that replaces any video.</summary>
	public bool HasTicket => tickets.Contains(SpecialTicket.None);

	/// <summary>The last reward was paid by a ticket.</summary>
	public bool UsedTicket { get; private set; }

	/// <summary>Uses up the reward of the last video, or a ticket.</summary>
	/// <param name="isForever">The player holds a ticket for this kind of video that is never used up.</param>
	public bool TryUse(SpecialTicket kind, bool isForever)
	{
		UsedTicket = isForever || tickets.Remove(kind) || tickets.Remove(SpecialTicket.None);
		if (UsedTicket)
			return true;
		if (Now < from || Now > until)
			return false;

		from = double.MaxValue;
		return true;
	}
}
