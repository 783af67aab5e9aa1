using Engine;

namespace ZT4.Client;

/// <summary>A word after a defeat, in matches and in the career.</summary>
public static class Advice
{
	const string RecentAdviceKey = "AdviceSaid";

	/// <summary>So many defeats pass before he hears the same again, as long as other words fit.</summary>
	const int RememberedCount = 2;

	/// <param name="fitting">ids of texts, most helpful first</param>
	public static string Choose(params string[] fitting)
	{
		List<string> said = [.. Stored.GetText(RecentAdviceKey).Split(' ')];
		var chosen = fitting.MinBy(said.IndexOf)!;
		said.Remove(chosen);
		Stored.Set(RecentAdviceKey, string.Join(' ', said.Append(chosen).TakeLast(RememberedCount)));
		return chosen;
	}

	/// <summary>For a goalkeeper who was beaten: what would have helped against most of these balls. None when it was nothing so plain.</summary>
	public static string[] ForKeeper(MatchSession match)
	{
		var (mistake, count) = match.KeeperMistakes.CountBy(static mistake => mistake).DefaultIfEmpty().MaxBy(static mistake => mistake.Value);
		return 2 * count < match.KeeperMistakes.Count ? [] : mistake switch
		{
			KeeperMistake.StoodStill => [Texts.HowToSave, "TXT_Advice_Hands"],
			KeeperMistake.TooEarly => [Texts.DiveLaterTip, Texts.HowToSave],
			KeeperMistake.TooLate => ["TXT_Advice_Late", "TXT_Advice_Far"],
			KeeperMistake.WrongPlace => [Texts.HowToSave, "TXT_Advice_Hands"],
			_ => [],
		};
	}
}
