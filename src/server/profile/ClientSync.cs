/*
 * Brings a client up to date with messages built from the shared catalogues and the player's own
 * state. LoadProfile calls SendAll on a session's first profile request, after it has sent the
 * profile itself. ScheduleMidnight registers a repeating job that calls SendNewDay for the
 * sessions online at that time, each after its own random delay. SendNewDay repeats the parts that
 * depend on the day and leaves out the catalogues. The static builders only copy player fields
 * into messages.
 */
using System.Globalization;
using Zt4Proto;

namespace Server;

/// <summary>Sends clients everything they need after a login, and the new daily tasks and offers at midnight.</summary>
sealed class ClientSync(World world)
{
	/// <summary>
	/// Besides sending, this changes state: it schedules timers, mails rewards and refunds career
	/// energy. LoadProfile runs it once per session, so a repeated profile request doesn't trigger
	/// these effects again.
	/// </summary>
	public void SendAll(Session session)
	{
		var player = session.Player;
		var catalogues = world.Catalogues;

		// Send the item list first, because later messages refer to items.
		session.SendCached(catalogues.Items.Message);
		session.Send(Goods(player));
		session.SendCached(catalogues.Skills.Message);
		session.Send(new MySkillRecordMsg { Skills = { player.Skills.Values }, Grooves = { player.Slots } });
		session.SendCached(catalogues.Chests.Message);
		session.Send(Chests(player));
		session.Send(Stadiums(player));
		session.Send(Tutorial(player));
		session.Send(Level(player));
		session.Send(Bindings.List(player));
		// The pattern binds the remaining time while testing it, so the value sent is the one that
		// was checked. Without a running cooldown, the client gets no message.
		if (world.Names.RenameCooldownLeft(player) is > 0 and var left)
			session.Send(new ChangeNameRemainTime { RemainTime = left });

		session.Send(world.LevelChests.Message);
		session.SendCached(world.Vip.Message);
		session.Send(new VipRecordMsg { Exp = player.VipExp });
		session.Send(SpecialTickets(player));
		session.Send(world.AdOffers.Message(player));
		// The settings supply general numbers but the message holds integers, so the cast drops
		// any fraction.
		var skillAdIntervals = world.Settings.Numbers("SkillAdsInfoMsg", "refresh_intervals").Select(n => (int)n);
		session.Send(new SkillAdsInfoMsg { RefreshIntervals = { skillAdIntervals } });
		session.SendCached(world.Bonuses.Message);
		if (world.Bonuses.ActiveAttributeBonus(player) is { } running)
			session.Send(running);
		session.Send(world.Bonuses.Next(player));
		world.Bonuses.ScheduleEnd(player);
		session.Send(world.Storefront.Message(session));
		session.Send(world.GiftBags.Daily(player));
		session.Send(world.WeekBag.Message(player));
		session.Send(world.HatPack.CountLoginDay(player));
		session.Send(world.FreeChests.Message(player));
		if (player.Shop.HasPaid)
			session.Send(new FirstRechargeMsg { Sucess = true });
		if (player.Shop.NoAds)
			session.Send(new RemoveAdsReward { Playerid = player.Id, Removeadscard = true });
		session.Send(world.Offers.Message);
		session.Send(Offers.Record(player));
		session.Send(world.CyclePacks.Record(player));
		session.Send(world.Wheels.Message(player));
		session.Send(new PlayerChipInfo { Count = player.Chips, OtherFreeTimes = player.ExtraTurns });
		session.Send(world.Bets.Message(player));
		session.SendCached(world.Tasks.Message);
		session.Send(world.Tasks.PlayerTasks(player));
		session.SendCached(world.TargetGames.Message);
		session.SendCached(world.DailyTasks.Message);
		session.Send(world.DailyTasks.Record(player));
		session.SendCached(world.Streaks.Message);
		session.Send(world.Streaks.Record(player));
		world.Streaks.ScheduleNextChallenge(player);
		session.SendCached(world.FanLetters.Message);
		session.Send(world.DailyEnergy.Message(player));
		session.SendCached(world.Leagues.Message);
		session.Send(world.Leagues.Group(player, withLooks: true));
		session.Send(world.Leagues.LevelGifts(player));
		session.Send(world.Leagues.Bonus(player));
		session.Send(world.Leaderboards.Trophies());
		session.Send(world.Clubs.Rules.Message(world.ClubMatches.SecondsLeft));
		session.SendCached(world.ClubMatches.Awards);
		// Players without a club get a message too, built from their own data. SendClubData sends
		// by itself, whereas OwnClubData only returns the message.
		if (world.Clubs.Of(player) != null)
			world.Clubs.SendClubData(session);
		else
			session.Send(world.Clubs.OwnClubData(player));
		session.Send(world.WorldChat.History());
		session.Send(world.Invites.Allowance(player));
		// Mail outstanding rewards before the mailbox is listed below. In the reverse order, the
		// list sent at this login would lack them.
		world.TargetGames.SendRewardsByMail(player);
		world.LevelChests.SendByMail(player);
		session.Send(world.Mailbox.DeleteExpiredAndList(player));
		// Refund before building the career record, so that the record shows the state after the
		// refund.
		world.Careers.RefundUnusedEnergy(player);
		session.Send(world.Careers.Record(player));
		// The results are handed over as callbacks for when the player is in the hub, so they
		// don't have a fixed place in this sequence.
		session.WhenInHub(() => world.Leagues.SendResult(session));
		session.WhenInHub(() => world.ClubMatches.SendResult(session));
		world.Offers.MakeOffer(session);
		if (world.LoginAwards.IsDue(player))
			session.Send(new ShowLoginReward());
	}

	/// <summary>
	/// Sends all online players the new daily tasks and offers at midnight, spread over up to a minute. Also after a change of the system
	/// clock.
	/// </summary>
	public void ScheduleMidnight() => world.Scheduler.Repeat(() => world.NextMidnight, () =>
	{
		// The spread grows by 0.1 seconds per online player: 50 players give 5 seconds, and 600 or
		// more give the full 60. Each session then picks a random moment within it, so the
		// messages don't all go out at once.
		var spread = Math.Min(60, 0.1 * world.Online.Count);
		foreach (var session in world.Online.Values)
			world.Scheduler.After(spread * world.Random.NextDouble(), () =>
			{
				// Test this when the timer fires, not when it is set, because the session can be
				// replaced during the delay. A session that hasn't loaded its profile yet gets the
				// new day's data from SendAll instead.
				if (session.HasLoadedProfile && !session.Replaced)
					SendNewDay(session);
			});
	});

	/// <summary>
	/// Anything that changes at midnight and is shown by the client has to be sent here as well as
	/// at login, because a player who stays online doesn't go through SendAll again.
	/// </summary>
	void SendNewDay(Session session)
	{
		var player = session.Player;
		session.Send(world.DailyTasks.Record(player));
		// This field makes Profiles.Message include the current login award data.
		world.Profiles.Push(session, PLAYER_DATA.PpDailyAward);
		session.Send(world.DailyEnergy.Message(player));
		session.Send(world.Wheels.Message(player));
		session.Send(world.FreeChests.Message(player));
		session.Send(world.DailyShop.Message(session));
		session.Send(world.DailyShop.Discounts(player));
		session.Send(world.GiftBags.Daily(player));
		session.Send(world.GiftBags.Festival(player));
		session.Send(world.WeekBag.Message(player));
		session.Send(world.CyclePacks.Record(player));
		// SendAll makes the same call at login. Repeating it here covers players who stay
		// connected past midnight.
		session.Send(world.HatPack.CountLoginDay(player));
		session.Send(world.Tasks.PlayerTasks(player));
		session.Send(world.Leagues.Bonus(player));
		session.Send(world.Careers.Record(player));
		// Send the energy as well, because the client's value is outdated if the computer was asleep.
		world.Profiles.Push(session, PLAYER_DATA.PpEnergy);
		world.Invites.SendAllowance(session);
		session.Send(world.Clubs.Rules.Message(world.ClubMatches.SecondsLeft));
		// Check again, because an award can become due with the new day while the player is
		// online.
		if (world.LoginAwards.IsDue(player))
			session.Send(new ShowLoginReward());
	}

	/// <summary>Returns how many small free chests the player has opened today, and when this number is reset.</summary>
	public ChestRecordMsg Chests(Player player) => new()
	{
		NextResetFreeTime = world.NextMidnight,
		FreeOpenedCount = world.FreeChests.Message(player).FreeChestGotCount,
	};

	/// <summary>Returns the list of stadiums and the highest one that the player has unlocked.</summary>
	public LoadStadiumsMsg Stadiums(Player player) => new()
	{
		UserId = player.Id,
		MaxStaNum = (uint)player.Stadium,
		PreStaNum = (uint)player.StadiumShown,
		AllStadiumData = world.Catalogues.Stadiums.Message,
	};

	/// <summary>
	/// Returns the player's progress in the tutorial as text. Each entry ends with a comma, because the client expects it.
	/// </summary>
	static TutorialMsg Tutorial(Player player) => new()
	{
		TutorialInfo = string.Concat(player.Tutorial.Select(t => string.Create(CultureInfo.InvariantCulture, $"{t.Key}:{t.Value},"))),
	};

	/// <summary>
	/// EnergyLimitAdd is only the player's personal addition, not the whole limit. Energy.Limit
	/// adds it to the configured limit and the effect of the outfit.
	/// </summary>
	public static PlayerGoodsUpdateMsg Goods(Player player) => new()
	{
		AdTicket = player.AdTickets,
		EnergyLimitAdd = player.EnergyLimitAdd,
		PveEnergyLimitAdd = player.Career.LimitAdd,
	};

	/// <summary>
	/// The two lists are parallel: keys and values of the same dictionary come in the same order,
	/// so the count at an index belongs to the type at that index. Tickets {3: 2, 5: 1} become
	/// types 3, 5 and counts 2, 1.
	/// </summary>
	public static LoadSpecialAdTickeRecordMsg SpecialTickets(Player player) => new()
	{
		Types_ = { player.SpecialTickets.Keys },
		Counts = { player.SpecialTickets.Values },
	};

	public static PlayerLevelRecord Level(Player player) => new()
	{
		MatchTatalCount = player.Matches.Played,
		Level = player.Level,
		CurLvMatchCount = player.LevelMatches,
	};
}
