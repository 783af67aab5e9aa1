using Engine;

namespace ZT4.Client;

/// <summary>Chooses the advice that is shown after a defeat, in matches and in career mode.</summary>
public static class Advice
{
	const string RecentAdviceKey = "AdviceSaid";

	/// <summary>How many recent pieces of advice are remembered, so that they aren't repeated.</summary>
	const int RememberedCount = 2;

	/// <param name="candidates">The IDs of all advice texts that fit the defeat, most helpful first</param>
	public static string Choose(params string[] candidates)
	{
		List<string> recentAdvice = [.. SavedSettings.GetText(RecentAdviceKey).Split(' ')];
		var chosen = candidates.MinBy(recentAdvice.IndexOf)!;
		recentAdvice.Remove(chosen);
		SavedSettings.Set(RecentAdviceKey, string.Join(' ', recentAdvice.Append(chosen).TakeLast(RememberedCount)));
		return chosen;
	}

	/// <summary>
	/// Returns advice about the keeper's most frequent mistake. Empty if this mistake led to fewer than half of the opponent's goals.
	/// </summary>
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
