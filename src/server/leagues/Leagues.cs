namespace Server;

sealed class Leagues
{
	public Leagues(World world)
	{
	}

	/// <returns>The change that really came about: points never fall below 0.</returns>
	public int AddPoints(Player player, int count)
	{
		var before = player.League.Points;
		player.League.Points = Math.Max(0, before + count);
		return player.League.Points - before;
	}
}
