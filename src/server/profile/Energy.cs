using Zt4Proto;

namespace Server;

/// <summary>Manages players' energy, which is needed for matches and regenerates over time.</summary>
sealed class Energy(World world)
{
	readonly int limit = world.Settings.Int("energy", "limit");
	readonly int secondsPerPoint = world.Settings.Int("energy", "seconds_per_point");
	readonly Dictionary<uint, Scheduler.Timer> timers = [];

	public int Limit(Player player) => limit + world.Outfits.Effect(player, ECostumeEffect.Ticket) + player.EnergyLimitAdd;

	/// <summary>Adds the energy that has regenerated since the last call.</summary>
	public void Refresh(Player player)
	{
		var energyLimit = Limit(player);
		if (player.Energy >= energyLimit)
		{
			player.EnergyRefillStart = 0;
			return;
		}
		if (player.EnergyRefillStart == 0 || player.EnergyRefillStart > world.Now)
			player.EnergyRefillStart = world.Now;

		var regeneratedPoints = (int)Math.Min((world.Now - player.EnergyRefillStart) / secondsPerPoint, energyLimit - player.Energy);
		player.Energy += regeneratedPoints;
		player.EnergyRefillStart = player.Energy == energyLimit ? 0 : player.EnergyRefillStart + regeneratedPoints * (long)secondsPerPoint;
	}

	/// <summary>Returns the seconds until the player gets the next energy point, or 0 if the energy is full.</summary>
	public int TimeToNextPoint(Player player) =>
		player.EnergyRefillStart == 0 ? 0 : (int)(player.EnergyRefillStart + secondsPerPoint - world.Now);

	public void Change(Player player, int change)
	{
		Refresh(player);
		player.Energy = Math.Max(0, player.Energy + change);
		Refresh(player);
		ScheduleNextPoint(player);
	}

	/// <summary>Sends the player's energy to the client when the next point has regenerated.</summary>
	public void ScheduleNextPoint(Player player)
	{
		if (timers.Remove(player.Id, out var timer))
			timer.Cancel();
		if (player.EnergyRefillStart == 0 || !world.Online.ContainsKey(player.Id))
			return;

		var id = player.Id;
		timers[id] = world.Scheduler.After(TimeToNextPoint(player), () =>
		{
			timers.Remove(id);
			if (!world.Online.TryGetValue(id, out var session))
				return;

			Refresh(session.Player);
			world.Profiles.Push(session, PLAYER_DATA.PpEnergy);
		});
	}
}
