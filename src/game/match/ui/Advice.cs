using Engine;

namespace ZT4.Client;

/// <summary>A word after a defeat, in matches and in the career.</summary>
public static class Advice
{
	const string Said = "AdviceSaid";

	/// <summary>So many defeats pass before he hears the same again, as long as other words fit.</summary>
	const int Pause = 2;

	/// <param name="fitting">ids of texts, most helpful first</param>
	public static string Choose(params string[] fitting)
	{
		List<string> said = [.. Stored.GetText(Said).Split(' ')];
		var chosen = fitting.MinBy(said.IndexOf)!;
		said.Remove(chosen);
		Stored.Set(Said, string.Join(' ', said.Append(chosen).TakeLast(Pause)));
		return chosen;
	}

	/// <summary>For a goalkeeper who was beaten.</summary>
	/// <param name="kept">shots on his goal</param>
	public static string[] ForKeeper(MatchSession match, int kept) =>
		2 * match.Dives <= kept ? ["TXT_00006", "TXT_Tip_05"]
		: 2 * match.EarlyDives >= kept ? ["TXT_Tip_06", "TXT_00006"]
		: 2 * match.LateDives >= kept ? ["TXT_Advice_Late"] : [];
}
