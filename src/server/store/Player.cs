namespace Server;

partial class Player
{
	/// <summary>Adds default values to the record of a new player, or to a record that an earlier version of the game has saved.</summary>
	public Player AddDefaults()
	{
		Wardrobe ??= new() { Face = new() };
		Matches ??= new() { RobotGrade = 1 };
		League ??= new();
		League.Level = Math.Max(1, League.Level);
		League.MaxLevel = Math.Max(League.Level, League.MaxLevel);
		Career ??= new();
		Streak ??= new();
		Today ??= new();
		Awards ??= new();
		Awards.LoginDay = Math.Max(1, Awards.LoginDay);
		Tasks ??= new();
		Tasks.Game ??= new();
		Shop ??= new();
		Bonus ??= new();
		return this;
	}

	/// <summary>Doubles the number of fans in old player records, up to 104,000, because stadiums now require more fans.</summary>
	public Player MigrateFans()
	{
		if (!FansRaised)
			(Fans, MaxFans, FansRaised) = (Raised(Fans), Raised(MaxFans), true);
		return this;

		static long Raised(long fans) => Math.Max(fans, Math.Min(2 * fans, 2 * 52000));
	}
}
