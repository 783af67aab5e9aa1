using Zt4Proto;

namespace Server;

/// <summary>Twice a day there is energy to take, at hours of the player's own day.</summary>
sealed class EnergyWindows(World world)
{
	readonly List<DailyEnergyItem> windows = world.Catalogues.Tables.Read<DailyEnergyItem>("daily-energy");

	/// <summary>Games tell whole hours. In some countries the clock is up to three quarters of an hour further from UTC than that.</summary>
	const int PartOfHour = 2700;

	long LocalTime(Player player) => world.Now + player.TimeZone * 3600L;

	bool IsTaken(Player player, int window) => !World.IsOutdated(player.Awards.EnergyDays.GetValueOrDefault(window), LocalTime(player) / 86400);

	public DailyEnergyInit Message(Player player) => new()
	{
		AllData = { windows.Select(w => new DailyEnergyItem(w) { IsGetted = IsTaken(player, w.Id) }) },
		RefreshTime = (LocalTime(player) / 86400 + 1) * 86400 - player.TimeZone * 3600L,
	};

	/// <summary>Seconds after its end in which a film that began in time may still end.</summary>
	const int Grace = 60;

	static bool IsOpen(DailyEnergyItem window, long time) => time % 86400 is var second && second >= window.StartTime * 3600 && second < window.EndTime * 3600 + Grace;

	/// <returns>Null while the window is closed, and once it was taken.</returns>
	public DailyEnergyItem? Take(Session session, int id)
	{
		var player = session.Player;
		if (windows.Find(w => w.Id == id) is not { } window || !IsOpen(window, LocalTime(player)) && !IsOpen(window, LocalTime(player) + Math.Sign(player.TimeZone) * PartOfHour)
			|| IsTaken(player, id) || !session.TryUseVideo())
			return null;

		player.Awards.EnergyDays[id] = LocalTime(player) / 86400;
		world.Gifts.Give(player, [new((uint)window.Reward1, window.Count1), new((uint)window.Reward2, window.Count2)], "daily energy");
		return new(window) { IsGetted = true };
	}
}
