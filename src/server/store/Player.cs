namespace Server;

partial class Player
{
	/// <summary>Gives a player everything that he must have, as one who has not begun with it yet.</summary>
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

	/// <summary>
	/// Up to the seventh stadium a win once brought fewer fans, and each stadium asked for fewer. Who has played then gets twice as
	/// many, once. Above that nothing has changed, and nobody there is overtaken.
	/// </summary>
	public Player MigrateFans()
	{
		if (!FansRaised)
			(Fans, MaxFans, FansRaised) = (Raised(Fans), Raised(MaxFans), true);
		return this;

		static long Raised(long fans) => Math.Max(fans, Math.Min(2 * fans, 2 * 52000));
	}
}
