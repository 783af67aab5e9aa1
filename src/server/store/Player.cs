namespace Server;

partial class Player
{
	/// <summary>Gives a player everything that he must have, as one who has not begun with it yet.</summary>
	public Player Complete()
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
}
