using System.Globalization;
using Engine;

namespace ZT4.Client;

/// <summary>What a match has cost, each kind with its sign.</summary>
public sealed class MatchLoss : Component
{
	/// <summary>What he has kept is not shown.</summary>
	/// <returns>whether he has lost anything</returns>
	public bool Show(int coins, int points, int fans, int energy = 0)
	{
		foreach (var (name, change) in (ReadOnlySpan<(string, int)>)[("LoseCoinText", coins), ("LosePointsText", points), ("LoseFansText", fans), ("LoseEnergyText", energy)])
		{
			var number = Node.FindChildRecursive(name)!;
			number.Get<Text>()!.Value = change.ToString(CultureInfo.InvariantCulture);
			number.Parent!.Active = change != 0;
		}
		return (coins, points, fans, energy) != (0, 0, 0, 0);
	}
}
