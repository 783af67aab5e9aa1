using System.Globalization;

namespace ZT4.Client;

/// <summary>One of the leagues, as the game's designers wrote it down.</summary>
/// <param name="Up">share of a group that rises</param>
/// <param name="Down">share that falls</param>
/// <param name="Gems">for reaching it the first time</param>
public sealed record LeagueLevel(int Level, string NameId, float Up, float Down, string Icon, float CoinsAMinute, int Gems)
{
	const string Table = "DataDesign/League";

	public string Name => TextManager.Instance[NameId];

	public string CoinsAnHour => (CoinsAMinute * 60).ToString("0.#", CultureInfo.InvariantCulture);

	/// <summary>The lowest first. A row without a level is a remark.</summary>
	public static IReadOnlyList<LeagueLevel> All()
	{
		var table = ReadExcel.GameReadExcelWithArray(Table);
		List<LeagueLevel> levels = [];
		for (var row = 1; row < table.GetLength(0); row++)
			if (int.TryParse(table[row, 0], CultureInfo.InvariantCulture, out var level))
				levels.Add(new(level, table[row, 1], Number(table[row, 3]), Number(table[row, 4]), "UI/LeagueIcon/" + table[row, 14].Trim(), Number(table[row, 15]), (int)Number(table[row, 16])));
		return levels;
	}

	public static LeagueLevel? Of(int level) => All().FirstOrDefault(l => l.Level == level);

	static float Number(string cell) => float.TryParse(cell, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
