using Zt4Proto;
using IndexType = Zt4Proto.ECSIndexes.Types.IndexType;

namespace Server;

/// <summary>Manages the target game: players earn balls by completing tasks, and shoot them at targets that hide rewards.</summary>
sealed class TargetGames
{
	readonly World world;
	readonly int[] extraBallPrices;
	readonly int maxShots;
	readonly List<(double Odds, Grant Prize)> targets = [];

	public GameRewardConfig Message { get; } = new();

	public TargetGames(World world)
	{
		this.world = world;
		extraBallPrices = [.. world.Settings.Numbers("GameRewardConfig", "extra_cost_diamond").Select(n => (int)n)];
		maxShots = world.Settings.Int("GameRewardConfig", "max_reward_count");
		foreach (var row in world.Catalogues.Tables.Read("target-game"))
			targets.Add((row.Number("odds"), new(row.Item("rewardId"), row.Int("rewardCount"))));
		foreach (var row in world.Catalogues.Tables.Read("stadiums"))
			Message.NeedDiamond.Add(row.UInt("GameRewardConfig.needDiamond"));
		Message.ExtraCostDiamond.Add(extraBallPrices.Select(p => (uint)p));
		Message.MaxRewardCount = maxShots;
	}

	public void AddBalls(Player player, int balls)
	{
		PayRewards(player);
		player.Tasks.Game.Balls += balls;
	}

	/// <summary>Sends the rewards of an interrupted target game by mail.</summary>
	public void SendRewardsByMail(Player player)
	{
		Grant[] prizes = EndGame(player);
		if (prizes.Length > 0)
			world.Mailbox.Post(player, MailKind.MatchReward, prizes);
	}

	/// <summary>
	/// Ends the target game and returns the rewards that the player has won. Unused balls are kept for the next game. If the player has
	/// paid to double their rewards and has balls left, the rewards of the next game are doubled, too.
	/// </summary>
	static Grant[] EndGame(Player player)
	{
		var game = player.Tasks.Game;
		player.Tasks.Game = new() { Balls = game.Balls, Doubled = game.Doubled && game.Balls > 0 };
		return [.. game.Prizes.Select(p => new Grant(p.Key, game.Doubled ? 2 * p.Value : p.Value))];
	}

	Grant DrawPrize()
	{
		var draw = world.Random.NextDouble() * targets.Sum(t => t.Odds);
		foreach (var (odds, prize) in targets)
			if ((draw -= odds) < 0)
				return prize;
		return targets[^1].Prize;
	}

	/// <summary>
	/// Picks a random reward for a target in the target game. Returns a response even if the player can't pay for the shot, because the
	/// client waits for it.
	/// </summary>
	/// <param name="isDisplayOnly">
	/// Whether the reward is only for display. At the end of the game, the client shows what was behind the targets that the player hasn't
	/// hit
	/// </param>
	public GetGameReward Shoot(Session session, bool isDisplayOnly)
	{
		var game = session.Player.Tasks.Game;
		var prize = DrawPrize();
		var answer = new GetGameReward
		{
			RewardId = prize.Item,
			RewardCount = prize.Count,
			IsDouble = game.Doubled,
			ShowReward = isDisplayOnly,
		};
		if (!isDisplayOnly)
		{
			if (PayShot(session, game))
				game.Prizes[prize.Item] = game.Prizes.GetValueOrDefault(prize.Item) + prize.Count;
			else
				answer.RewardCount = 0;
		}
		answer.RemianGdCount = game.Balls;
		answer.ExtraGdCount = game.Balls > 0 || game.Shots == 0 || game.Shots >= maxShots ? -1 : NextExtraBall(session.Player);
		return answer;
	}

	bool PayShot(Session session, TargetGame game)
	{
		if (game.Shots >= maxShots)
			return false;

		if (game.Balls > 0)
			game.Balls--;
		else if (game.Shots == 0 || !PayExtraBall(session, game))
			return false;
		game.Shots++;
		return true;
	}

	/// <summary>
	/// Returns the position of the next extra ball in the price list, or -1 if the player can't get another one. If the price at this
	/// position is 0, the player has to watch a video instead.
	/// </summary>
	int NextExtraBall(Player player)
	{
		var next = Math.Min(player.Tasks.Game.ExtraBalls, extraBallPrices.Length - 1);
		return extraBallPrices[next] > 0 || world.AdOffers.RemainingToday(player, AdOffers.ExtraBall) > 0
			? next
			: Array.FindIndex(extraBallPrices, static p => p > 0);
	}

	bool PayExtraBall(Session session, TargetGame game)
	{
		var next = NextExtraBall(session.Player);
		if (next < 0)
			return false;

		var price = extraBallPrices[next];
		if (price == 0
			? !world.AdOffers.TryPay(session, AdOffers.ExtraBall)
			: !world.Wallet.PayDiamonds(session.Player, price, "extra ball"))
			return false;

		game.ExtraBalls++;
		if (price > 0)
			world.Profiles.Push(session, PLAYER_DATA.PpDiamond);
		return true;
	}

	public bool Double(Session session)
	{
		var player = session.Player;
		var game = player.Tasks.Game;
		// The player may have paid for doubled rewards before the target game was interrupted. Don't charge them again.
		if (game.Doubled)
			return true;
		if (game.Shots + game.Balls == 0 || !world.Wallet.PayDiamonds(player, Message.NeedDiamond[player.Stadium - 1], "rewards doubled"))
			return false;

		game.Doubled = true;
		world.Profiles.Push(session, PLAYER_DATA.PpDiamond);
		return true;
	}

	/// <summary>Ends the target game and gives the player the rewards.</summary>
	public void PayRewards(Player player)
	{
		Grant[] prizes = EndGame(player);
		if (prizes.Length == 0)
			return;

		bool IsChest(Grant prize) => world.Catalogues.Items[prize.Item].Kind == IndexType.ChestDrop;

		world.Gifts.Give(player, prizes.Where(p => !IsChest(p)), "targets");
		Grant[] chests = [.. prizes.Where(IsChest)];
		if (chests.Length > 0)
			world.Mailbox.Post(player, MailKind.MatchReward, chests);
	}
}
