using Engine;

namespace ZT4.Client;

/// <summary>A row of round results on the scoreboard. Each slot shows a goal, a miss, or the number of a future round.</summary>
sealed class RoundMarks
{
	readonly List<(Image? Mark, Text? Number)> slots = [];

	public Sprite? Goal { get; init; }

	public Sprite? Miss { get; init; }

	/// <summary>The background image for the number of a future round, or null for none.</summary>
	public Sprite? NotPlayed { get; init; }

	/// <summary>Uses the first children of a row as slots for round results and hides the others.</summary>
	public void SetUp(Node row, int count)
	{
		slots.Clear();
		for (var i = 0; i < row.Children.Count; i++)
		{
			var child = row.Children[i];
			child.Active = i < count;
			if (i < count)
				slots.Add((child.GetBelow<Image>(), child.GetBelow<Text>()));
		}
	}

	/// <param name="firstRound">The number of the round whose result appears in the first slot of the scoreboard</param>
	public void Show(List<bool> results, int firstRound)
	{
		for (var i = 0; i < slots.Count; i++)
		{
			var round = firstRound + i;
			var played = round <= results.Count;
			var (mark, number) = slots[i];
			if (mark != null)
			{
				mark.Sprite = !played ? NotPlayed : results[round - 1] ? Goal : Miss;
				mark.Enabled = mark.Sprite != null;
			}
			if (number == null)
				continue;
			number.Value = round.ToString();
			number.Alpha = played ? 0 : 1;
		}
	}
}
