using Engine;

namespace ZT4.Client;

/// <summary>The hub's sign of matches won in a row.</summary>
public sealed class WinningStreak : Component
{
	/// <summary>Offers to go on, or celebrates.</summary>
	public void ShowWinningStreak()
	{
	}

	public void UpdateProgress()
	{
	}
}
