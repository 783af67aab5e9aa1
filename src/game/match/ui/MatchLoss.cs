using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>What a match has cost, or brought in spite of it, each kind with its sign.</summary>
public sealed class MatchLoss : Component
{
	/// <summary>What has stayed as it was is not shown.</summary>
	/// <returns>whether anything has not</returns>
	public bool Show(int coins, int points, int fans, int energy = 0)
	{
		foreach (var (name, change) in (ReadOnlySpan<(string, int)>)[("LoseCoinText", coins), ("LosePointsText", points), ("LoseFansText", fans), ("LoseEnergyText", energy)])
		{
			var number = Node.FindChildRecursive(name)!;
			(number.Get<Text>()!.Value, number.Get<Text>()!.Colour) = (change.ToString("+0;-0;0", CultureInfo.InvariantCulture), Styles.Colour(change > 0 ? "pitch" : "wine"));
			number.Parent!.Active = change != 0;
		}
		return (coins, points, fans, energy) != (0, 0, 0, 0);
	}
}
