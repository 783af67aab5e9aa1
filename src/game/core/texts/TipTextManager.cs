namespace ZT4.Client;

/// <summary>Provides the tips that are shown on the loading screen.</summary>
public sealed class TipTextManager : Singleton<TipTextManager>
{
	readonly Dictionary<string, MtfText> hintTexts = [];

	/// <summary>The stadium from which on each tip is useful.</summary>
	readonly Dictionary<string, int> firstStadiums = [];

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
			firstStadiums[key] = stadium;
		}
	}

	public int getTipsCount() => hintTexts.Count;

	/// <summary>
	/// Returns whether the loading screen can already show a tip. Some tips are only useful after the player has unlocked a certain stadium.
	/// </summary>
	/// <param name="stadium">The highest stadium that the player has unlocked</param>
	public bool IsRelevant(int tip, int stadium) => firstStadiums.GetValueOrDefault(tip.ToString()) <= Math.Max(1, stadium);

	/// <summary>Returns the text ID of a tip for the loading screen.</summary>
	public string getHintTextID(int randNum) => hintTexts.TryGetValue(randNum.ToString(), out var tip) ? tip : "";
}
