namespace ZT4.Client;

/// <summary>The tips of the loading screen: numbers that lead to text ids.</summary>
public sealed class TipTextManager : Singleton<TipTextManager>
{
	readonly Dictionary<string, MtfText> hintTexts = [];

	/// <summary>The first stadium in which there is what a tip speaks of.</summary>
	readonly Dictionary<string, int> stadiums = [];

	public void Initial()
	{
		if (hintTexts.Count == 0)
			LoadHintTexts();
	}

	public void LoadHintTexts()
	{
		var tips = ReadExcel.Rows("DataDesign/Tips").Select(static row =>
			(Key: row.Text("number"), Ids: row.Text("text_id"), Type: (TextType)row.Int("type"), Stadium: row.Int("first_stadium"))).ToList();
		hintTexts.Clear();
		foreach (var (key, ids, type, stadium) in tips)
		{
			hintTexts[key] = new(key, [.. ids.Split('|', StringSplitOptions.RemoveEmptyEntries)], 0, type);
			stadiums[key] = stadium;
		}
	}

	public int getTipsCount() => hintTexts.Count;

	/// <summary>Whether it means something to a player who has come so far.</summary>
	public bool IsRelevant(int tip, int stadium) => stadiums.GetValueOrDefault(tip.ToString()) <= Math.Max(1, stadium);

	/// <summary>The text id of a tip; empty when there is no such tip.</summary>
	public string getHintTextID(int randNum) => hintTexts.TryGetValue(randNum.ToString(), out var tip) ? tip : "";
}
