using Engine;

namespace ZT4.Client;

/// <summary>A row of kicks on a score board: a goal, a miss, or the number of a round still to come.</summary>
sealed class RoundMarks
{
	readonly List<(Image? Mark, Text? Number)> slots = [];

	public Sprite? Goal { get; init; }

	public Sprite? Miss { get; init; }

	/// <summary>Under the number of a round still to come; without it nothing is there.</summary>
	public Sprite? Open { get; init; }

	/// <summary>Takes the first slots of the row and hides its others.</summary>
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

	/// <param name="first">the round of the first slot, counted from 1</param>
	public void Show(List<bool> results, int first)
	{
		for (var i = 0; i < slots.Count; i++)
		{
			var round = first + i;
			var played = round <= results.Count;
			var (mark, number) = slots[i];
			if (mark != null)
			{
				mark.Sprite = !played ? Open : results[round - 1] ? Goal : Miss;
				mark.Enabled = mark.Sprite != null;
			}
			if (number == null)
				continue;
			number.Value = round.ToString();
			// The mark takes the number's place.
			number.Alpha = played ? 0 : 1;
		}
	}
}
