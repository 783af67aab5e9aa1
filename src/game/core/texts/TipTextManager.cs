using System.Globalization;

namespace ZT4.Client;

/// <summary>The tips of the loading screen: numbers that lead to text ids.</summary>
public sealed class TipTextManager : Singleton<TipTextManager>
{
	readonly Dictionary<string, MtfText> hintTexts = [];

	public void Initial()
	{
		if (hintTexts.Count == 0)
			LoadHintTexts();
	}

	void LoadHintTexts()
	{
		var table = ReadExcel.GameReadExcelWithArray("DataDesign/Tips");
		for (var row = 1; row < table.GetLength(0); row++)
		{
			var key = table[row, 0].Trim();
			var type = (TextType)int.Parse(table[row, 2], CultureInfo.InvariantCulture);
			hintTexts[key] = new(key, [.. table[row, 1].Trim().Split('|', StringSplitOptions.RemoveEmptyEntries)], 0, type);
		}
	}

	public int getTipsCount() => hintTexts.Count;

	/// <summary>The text id of a tip; empty when there is no such tip.</summary>
	public string getHintTextID(int randNum) => hintTexts.TryGetValue(randNum.ToString(), out var tip) ? tip : "";
}
