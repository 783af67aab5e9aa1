using System.Text.RegularExpressions;

namespace ZT4.Client;

/// <summary>Explains how players get free spins of the lucky wheel, and shows the chances of its prizes.</summary>
public sealed partial class Win_Ruler : UIWindowBase
{
	public override void OnOpen(object?[] paras)
	{
		base.OnOpen(paras);
		this.SetButton("CloseButton", null, CloseWindow);
		var lines = ((string)TextManager.Instance[Texts.TaskWheelRules]).Split('\n');
		this.WriteRules(lines[..^1]);

		// The last line of the rules lists the lucky wheel's prizes and their chances, for example "1500 coins (24%)".
		var colon = lines[^1].IndexOfAny(RuleRows.Colons);
		this.ReplaceText("ChancesTitle", lines[^1][..Math.Max(0, colon)].TrimEnd());
		var index = 0;
		foreach (Match prize in Prizes().Matches(lines[^1][(colon + 1)..]))
		{
			this.ReplaceText($"Prize{++index}", prize.Groups[1].Value);
			this.ReplaceText($"Chance{index}", prize.Groups[2].Value);
		}
	}

	[GeneratedRegex(@"([^\s,，、(（][^,，、(（]*?)\s*[(（]([^)）]+)[)）]")]
	private static partial Regex Prizes();
}
