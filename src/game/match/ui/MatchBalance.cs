using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>Shows how a match has changed the player's coins, points, fans and energy.</summary>
public sealed class MatchBalance : Component
{
	/// <summary>Shows the changes in coins, points, fans and energy, and hides those that are zero.</summary>
	/// <returns>Whether any value has changed</returns>
	public bool Show(int coins, int points, int fans, int energy = 0)
	{
		ReadOnlySpan<(string, int)> changes =
			[("LoseCoinText", coins), ("LosePointsText", points), ("LoseFansText", fans), ("LoseEnergyText", energy)];
		foreach (var (name, change) in changes)
		{
			var numberNode = Node.FindChildRecursive(name)!;
			var text = numberNode.Get<Text>()!;
			text.Value = change.ToString("+0;-0;0", CultureInfo.InvariantCulture);
			text.Colour = Styles.Colour(change > 0 ? "pitch" : "wine");
			numberNode.Parent!.Active = change != 0;
		}
		return (coins, points, fans, energy) != (0, 0, 0, 0);
	}
}
