using Zt4Proto;

namespace Server;

/// <summary>Manages the two wheels of fortune: the lucky wheel, which costs chips, and the gem wheel, which costs diamonds.</summary>
sealed class Wheels
{
	const string GemTurnsCounter = "gem wheel", VideoTurnsCounter = "wheel video";

	readonly World world;
	readonly LoteryInfo ordinaryWheel = new() { Type = LoteryType.OridinaryLotery }, gemWheel = new() { Type = LoteryType.GemLotery };
	readonly int chipPrice, diamondPrice, videoTurns;

	public Wheels(World world)
	{
		this.world = world;
		chipPrice = world.Settings.Int("lottery", "chips");
		diamondPrice = world.Settings.Int("lottery", "diamonds");
		videoTurns = world.Settings.Int("lottery", "video_turns");
		foreach (var row in world.Catalogues.Tables.Read("lottery"))
		{
			var wheel = row.Int("type") == 0 ? ordinaryWheel : gemWheel;
			_ = row.Item("globalId");
			wheel.Items.Add(row.ToMessage<LoteryItem>());
			wheel.FreeTimes = row.Int("free_times");
		}
	}

	int FreeGemTurnsLeft(Player player) => gemWheel.FreeTimes - world.DailyCounters(player).GetValueOrDefault(GemTurnsCounter);

	int VideoTurnsLeft(Player player) => videoTurns - world.DailyCounters(player).GetValueOrDefault(VideoTurnsCounter);

	public LoteryAllInfoMsg Message(Player player) => new()
	{
		OridinaryLotery = new(ordinaryWheel) { FreeTimes = VideoTurnsLeft(player) },
		GemLotery = new(gemWheel) { FreeTimes = FreeGemTurnsLeft(player), RemainTime = (int)(world.NextMidnight - world.Now) },
	};

	/// <summary>Spins the lucky wheel or the gem wheel, and gives the player the prize.</summary>
	/// <param name="payWithChips">
	/// Whether the player wants to pay for the lucky wheel with chips or a free spin. If false, they want to pay with a watched video
	/// </param>
	public LoteryMsg Spin(Session session, LoteryType type, bool payWithChips)
	{
		var player = session.Player;
		var wheel = type == LoteryType.GemLotery ? gemWheel : ordinaryWheel;
		// Choose a prize even if the spin is refused, because the wheel on the player's screen always has to stop at a prize.
		var sector = Draw(wheel);
		var answer = new LoteryMsg { LoteryType = type, Id = sector.GlobalId, ShowID = sector.Id };
		if (type == LoteryType.GemLotery ? PayGems(session, player) : PayChips(session, player, payWithChips))
		{
			answer.Success = true;
			world.DailyTasks.Count(player, DailyTaskType.DailyTaskLottery);
			var gift = world.Gifts.GiveInAnswer(session, [new((uint)sector.GlobalId, sector.Count)], "wheel")[0];
			(answer.Id, answer.Count) = ((int)gift.Item, gift.Count);
			if (gift.IsChest)
				answer.Chest = gift.Content;
		}
		answer.FreeTimes = type == LoteryType.GemLotery ? FreeGemTurnsLeft(player) : VideoTurnsLeft(player);
		return answer;
	}

	LoteryItem Draw(LoteryInfo wheel)
	{
		var draw = world.Random.NextDouble() * wheel.Items.Sum(i => i.Rate);
		return wheel.Items.FirstOrDefault(i => (draw -= i.Rate) < 0) ?? wheel.Items[^1];
	}

	bool PayGems(Session session, Player player)
	{
		if (TakeExtraTurn(player))
			return true;

		var today = world.DailyCounters(player);
		var used = today.GetValueOrDefault(GemTurnsCounter);
		if (used < gemWheel.FreeTimes)
		{
			// Only the first free spin of the day is really free. For each of the others, the player has to watch a video. If they haven't,
			// refuse the spin instead of charging diamonds.
			if (used > 0 && !session.TryUseVideo())
				return false;

			today[GemTurnsCounter] = used + 1;
			return true;
		}
		if (!world.Wallet.PayDiamonds(player, diamondPrice, "gem wheel"))
			return false;

		world.Profiles.Push(session, PLAYER_DATA.PpDiamond);
		return true;
	}

	bool PayChips(Session session, Player player, bool payWithChips)
	{
		if (!payWithChips && session.TryUseVideo())
		{
			// The player wanted to pay with a video. If they have reached the daily limit for videos, refuse the spin instead of charging
			// chips.
			if (VideoTurnsLeft(player) <= 0)
				return false;
			var today = world.DailyCounters(player);
			today[VideoTurnsCounter] = today.GetValueOrDefault(VideoTurnsCounter) + 1;
			return true;
		}
		if (TakeExtraTurn(player))
			return true;
		if (player.Chips < chipPrice)
			return false;

		player.Chips -= chipPrice;
		return true;
	}

	static bool TakeExtraTurn(Player player)
	{
		if (player.ExtraTurns == 0)
			return false;

		player.ExtraTurns--;
		return true;
	}
}
