using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>Shows how a match has changed the player's coins, points, fans and energy.</summary>
public sealed class MatchLoss : Component
{
	/// <summary>Shows the changes in coins, points, fans and energy, and hides those that are zero.</summary>
	/// <returns>Whether any value has changed</returns>
	public bool Show(int coins, int points, int fans, int energy = 0)
	{
		foreach (var (name, change) in (ReadOnlySpan<(string, int)>)[("LoseCoinText", coins), ("LosePointsText", points),
			("LoseFansText", fans), ("LoseEnergyText", energy)])
		{
			var number = Node.FindChildRecursive(name)!;
			(number.Get<Text>()!.Value, number.Get<Text>()!.Colour) = (change.ToString("+0;-0;0", CultureInfo.InvariantCulture),
				Styles.Colour(change > 0 ? "pitch" : "wine"));
			number.Parent!.Active = change != 0;
		}
		return (coins, points, fans, energy) != (0, 0, 0, 0);
	}
}
