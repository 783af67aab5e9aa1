using Zt4Proto;

namespace ZT4.Client;

/// <summary>A league from the content table.</summary>
/// <param name="PromotedShare">The fraction of each league group that is promoted at the end of a season</param>
/// <param name="RelegatedShare">The fraction of each league group that is relegated at the end of a season</param>
/// <param name="Gems">The reward for reaching the league for the first time, in diamonds</param>
public sealed record LeagueLevel(
	int Level, string NameId, float PromotedShare, float RelegatedShare, string Icon, float CoinsAMinute, int Gems)
{
	public string Name => TextManager.Instance[NameId];

	public string CoinsAnHour => (CoinsAMinute * 60).ToString("0.#", TextManager.Instance.Numbers);

	/// <summary>Returns all leagues, lowest first.</summary>
	public static IReadOnlyList<LeagueLevel> All() =>
		[.. ReadExcel.Rows("DataDesign/League").Where(static row => row.Has("league_lv")).Select(Read)];

	static LeagueLevel Read(TableRow row) => new(
		row.Int("league_lv"), row.Text("name"), (float)row.Number("up_ratio"), (float)row.Number("down_ratio"),
		"UI/LeagueIcon/" + row.Text("icon"), (float)row.Number("coin_award_per_m"), row.Int("gems"));

	public static LeagueLevel? Of(int level) => All().FirstOrDefault(l => l.Level == level);
}
