using Zt4Proto;

namespace Server;

/// <summary>Gives players free energy twice a day, at fixed times in their own time zone.</summary>
sealed class DailyEnergy(World world)
{
	readonly List<DailyEnergyItem> windows = world.Catalogues.Tables.Read<DailyEnergyItem>("daily-energy");

	/// <summary>
	/// The largest error of the time zone that a client sends, in seconds. Clients only send whole hours, so 45 minutes are missing in
	/// UTC+5:45, for example.
	/// </summary>
	const int MaxTimeZoneError = 2700;

	long LocalTime(Player player) => world.Now + player.TimeZone * 3600L;

	bool IsTaken(Player player, int window) => !World.IsOutdated(player.Awards.EnergyDays.GetValueOrDefault(window), LocalTime(player) / 86400);

	public DailyEnergyInit Message(Player player) => new()
	{
		AllData = { windows.Select(w => new DailyEnergyItem(w) { IsGetted = IsTaken(player, w.Id) }) },
		RefreshTime = (LocalTime(player) / 86400 + 1) * 86400 - player.TimeZone * 3600L,
	};

	/// <summary>
	/// For how many seconds after the end of a free-energy period players can still claim its energy. They may still be watching the
	/// required video when the period ends.
	/// </summary>
	const int GracePeriod = 60;

	static bool IsOpen(DailyEnergyItem window, long time) =>
		time % 86400 is var second && second >= window.StartTime * 3600 && second < window.EndTime * 3600 + GracePeriod;

	/// <summary>
	/// Gives the player the energy of a free-energy period in return for a watched video. Returns null if the period isn't active, if the
	/// player has already taken its energy, or if they haven't watched a video.
	/// </summary>
	public DailyEnergyItem? Take(Session session, int id)
	{
		var player = session.Player;
		if (windows.Find(w => w.Id == id) is not { } window
			|| !IsOpen(window, LocalTime(player)) && !IsOpen(window, LocalTime(player) + Math.Sign(player.TimeZone) * MaxTimeZoneError)
			|| IsTaken(player, id) || !session.TryUseVideo())
			return null;

		player.Awards.EnergyDays[id] = LocalTime(player) / 86400;
		world.Gifts.GiveInAnswer(session, [new((uint)window.Reward1, window.Count1), new((uint)window.Reward2, window.Count2)], "daily energy");
		return new(window) { IsGetted = true };
	}
}
