using System.Globalization;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>What screens teach with: words, a finger that points, and the match in which a new player learns to shoot and to keep.</summary>
static partial class Lesson
{
	public static void Say(string textId, Action? onexit, Action? onSkip = null) => Say([.. (List<string>)TextManager.Instance[textId]], onexit, onSkip);

	public static void Say(string[] pages, Action? onexit, Action? onSkip = null) => PromptBox.Show("", pages, onexit, onSkip);

	public static void Point(Node? target, Action? tapped = null, FingerGuide.MyDirection direction = FingerGuide.MyDirection.up, bool block = true, Action? elsewhere = null)
	{
		if (target != null)
			FingerGuide.Show(target, tapped, direction, block, elsewhere);
	}

	/// <summary>How many fans the next stadium takes.</summary>
	public static void TellOfNextStadium(Action? onexit)
	{
		var needed = DataCenter.Instance.AllStadiumsData.Stadiums.ElementAtOrDefault(DataCenter.Instance.UnlockedMaxStaNum)?.FansRequirement ?? 0;
		var missing = Math.Max(0, (long)needed - (DataCenter.Instance.MyPlayerMsg?.BasicData.Fans ?? 0));
		Archive.SetGuidLevel(GuidLevel.SelectStadium);
		Say([.. ((List<string>)TextManager.Instance["TXT_00656"]).Select(p => string.Format(CultureInfo.InvariantCulture, p, missing))], onexit);
	}
}
