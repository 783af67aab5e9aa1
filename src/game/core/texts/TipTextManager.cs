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

	public void LoadHintTexts()
	{
		var tips = ReadExcel.Rows("DataDesign/Tips").Select(static row => (Key: row.Text("number"), Ids: row.Text("text_id"), Type: (TextType)row.Int("type"))).ToList();
		hintTexts.Clear();
		foreach (var (key, ids, type) in tips)
			hintTexts[key] = new(key, [.. ids.Split('|', StringSplitOptions.RemoveEmptyEntries)], 0, type);
	}

	public int getTipsCount() => hintTexts.Count;

	/// <summary>The text id of a tip; empty when there is no such tip.</summary>
	public string getHintTextID(int randNum) => hintTexts.TryGetValue(randNum.ToString(), out var tip) ? tip : "";
}
