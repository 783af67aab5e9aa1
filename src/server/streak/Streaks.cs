using Zt4Proto;

namespace Server;

/// <summary>Manages the winning streak challenge, which rewards players for winning several matches in a row.</summary>
sealed class Streaks
{
	readonly World world;
	readonly List<(int Wins, Grant Reward)> milestones = [];
	readonly int cooldown, medalDuration;

	public WinningStreakConfigMsg Message { get; } = new();

	public Streaks(World world)
	{
		this.world = world;
		cooldown = world.Settings.Int("WinningStreakRecordMsg", "pause");
		medalDuration = world.Settings.Int("WinningStreakRecordMsg", "medal");
		foreach (var row in world.Catalogues.Tables.Read("streak"))
		{
			var rewards = row.Grants("rewards");
			if (rewards.Count != 1 || milestones.Count > 0 && row.Int("complete_counts") <= milestones[^1].Wins)
				throw row.Fault("complete_counts must increase from row to row, and each row needs exactly one reward");
			milestones.Add((row.Int("complete_counts"), rewards[0]));
		}
		Message.CompleteCounts.Add(milestones.Select(m => m.Wins));
		Message.Rewards.Add(milestones.Select(m => m.Reward.AsAttachment()));
	}

	/// <summary>Starts a new winning streak challenge if the cooldown after the last one is over.</summary>
	void Refresh(Streak streak)
	{
		if (streak.IsCompleted && world.RemainingWait(streak.NextAt, cooldown) == 0)
			(streak.IsCompleted, streak.Count, streak.DecidedAtWins, streak.IsBroken, streak.IsRepaired) = (false, 0, 0, false, false);
	}

	public WinningStreakRecordMsg Record(Player player)
	{
		var streak = player.Streak;
		Refresh(streak);
		return new()
		{
			WinningStreakCnt = streak.Count,
			Lose = streak.IsBroken,
			SelectProgress = streak.DecidedAtWins,
			Complete = streak.IsCompleted,
			RefreshTime = (ulong)streak.NextAt,
			TopWinningStreakCnt = streak.Best,
			MedalEndTime = (ulong)streak.MedalUntil,
		};
	}

	public void CountMatch(Player player, bool won)
	{
		var streak = player.Streak;
		Refresh(streak);
		// A player who reaches a reward can take it or continue their winning streak. If they lose before they decide, end the winning
		// streak challenge and send the reward by mail.
		if (!won && UndecidedMilestone(streak) is >= 0 and var reached)
			world.Mailbox.Post(player, MailKind.MatchReward, [EndChallenge(player, reached)]);
		else if (!streak.IsCompleted)
		{
			// A broken winning streak can only be repaired once, and only before the next match.
			if (streak.IsBroken || !won && streak.IsRepaired)
				(streak.Count, streak.DecidedAtWins, streak.IsBroken, streak.IsRepaired) = (0, 0, false, false);
			if (won)
				streak.Count++;
			else
				streak.IsBroken = streak.Count > 0;
		}
		streak.Best = Math.Max(streak.Best, streak.Count);
		// Update the player's current and longest winning streak. Wins during the cooldown of the winning streak challenge count, too. If
		// the player has repaired a broken streak, the wins before the defeat also count.
		var winsInRow = player.Matches.WinsInRow = won ? Math.Max(player.Matches.WinsInRow + 1, streak.IsCompleted ? 0 : streak.Count) : 0;
		player.Matches.BestStreak = Math.Max(player.Matches.BestStreak, winsInRow);
		if (streak.Week != world.Leagues.Clock.Week)
			(streak.Week, streak.BestOfWeek) = (world.Leagues.Clock.Week, 0);
		streak.BestOfWeek = Math.Max(streak.BestOfWeek, winsInRow);
	}

	/// <summary>
	/// Returns the message that updates the player's winning streak on the client after a match. Every field must be set, because the
	/// client replaces its own values with them.
	/// </summary>
	public static WinningStreakUpdateMsg AfterMatch(Player player, bool won) => new()
	{
		Win = won,
		WinningStreakCnt = player.Streak.Count,
		Lose = player.Streak.IsBroken,
		TopWinningStreakCnt = player.Streak.Best,
	};

	/// <summary>Returns the winning-streak milestone whose reward the player can take now, or -1.</summary>
	int UndecidedMilestone(Streak streak)
	{
		var reached = milestones.FindLastIndex(m => m.Wins <= streak.Count);
		return streak.IsCompleted || streak.IsBroken || reached < 0 || milestones[reached].Wins <= streak.DecidedAtWins ? -1 : reached;
	}

	/// <summary>Continues the winning streak challenge, or ends it and pays the reward, as the player has chosen.</summary>
	public void Choose(Session session, bool continues)
	{
		var streak = session.Player.Streak;
		var reached = UndecidedMilestone(streak);
		if (reached < 0)
		{
			session.Send(Answer(streak));
			return;
		}

		if (continues)
			streak.DecidedAtWins = milestones[reached].Wins;
		else
		{
			world.Gifts.GiveAndShow(session, [EndChallenge(session.Player, reached)], "winning streak");
			session.Send(Record(session.Player));
		}
		session.Send(Answer(streak));
	}

	Grant EndChallenge(Player player, int reached)
	{
		var streak = player.Streak;
		(streak.DecidedAtWins, streak.IsCompleted, streak.NextAt) = (milestones[reached].Wins, true, world.Now + cooldown);
		if (reached == milestones.Count - 1)
			streak.MedalUntil = world.Now + medalDuration;
		ScheduleNextChallenge(player);
		return milestones[reached].Reward;
	}

	/// <summary>
	/// Schedules a message that informs the client as soon as the next winning streak challenge starts. Call this method after each login,
	/// because the server forgets scheduled messages when it restarts.
	/// </summary>
	public void ScheduleNextChallenge(Player player)
	{
		if (!player.Streak.IsCompleted)
			return;

		var id = player.Id;
		world.Scheduler.After(world.RemainingWait(player.Streak.NextAt, cooldown), () =>
		{
			if (world.Online.TryGetValue(id, out var online))
				online.Send(Record(online.Player));
		});
	}

	static WinningStreakChallengeMsg Answer(Streak streak) => new()
	{
		SelectProgress = streak.DecidedAtWins,
		Complete = streak.IsCompleted,
		MedalEndTime = (ulong)streak.MedalUntil,
	};

	/// <summary>Repairs a broken winning streak in return for coins or a watched video.</summary>
	public void Repair(Session session, bool withCoins)
	{
		var player = session.Player;
		var streak = player.Streak;
		// Use integers, because the client calculates the repair price in the same way.
		var price = (long)world.Catalogues.Stadiums[player.Stadium].Awards * (streak.Count + 10) / 5;
		if (streak.IsBroken
			&& (withCoins ? world.Wallet.PayCoins(player, price, "streak kept") : session.TryUseVideo(SpecialTicket.Streak)))
		{
			(streak.IsBroken, streak.IsRepaired) = (false, true);
			if (withCoins)
				world.Profiles.Push(session, PLAYER_DATA.PpCoin);
		}
		session.Send(new WinningStreakFailContinueMsg { WinningStreakCnt = streak.Count, Lose = streak.IsBroken });
	}
}
