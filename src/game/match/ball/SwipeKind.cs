namespace ZT4.Client;

public enum SwipeKind
{
	Straight,
	/// <summary>A shot that curves around an obstacle.</summary>
	Curve,
	/// <summary>A shot that rises over an obstacle and comes down behind it.</summary>
	Drop,
}
