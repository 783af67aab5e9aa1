namespace ZT4.Client;

/// <summary>One of the leagues, as the game's designers wrote it down.</summary>
/// <param name="Up">share of a group that rises</param>
/// <param name="Down">share that falls</param>
/// <param name="Gems">for reaching it the first time</param>
public sealed record LeagueLevel(int Level, string NameId, float Up, float Down, string Icon, float CoinsAMinute, int Gems)
{
	public string Name => TextManager.Instance[NameId];

	public string CoinsAnHour => (CoinsAMinute * 60).ToString("0.#", TextManager.Instance.Numbers);

	/// <summary>The lowest first. A row without a level is a remark.</summary>
	public static IReadOnlyList<LeagueLevel> All() => [.. ReadExcel.Rows("DataDesign/League").Where(static row => row.Has("league_lv")).Select(static row => new LeagueLevel(
		row.Int("league_lv"), row.Text("name"), (float)row.Number("up_ratio"), (float)row.Number("down_ratio"), "UI/LeagueIcon/" + row.Text("icon"), (float)row.Number("coin_award_per_m"), row.Int("gems")))];

	public static LeagueLevel? Of(int level) => All().FirstOrDefault(l => l.Level == level);
}
