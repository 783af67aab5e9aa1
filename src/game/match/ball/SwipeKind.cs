namespace ZT4.Client;

public enum SwipeKind
{
	Straight,
	/// <summary>Round something.</summary>
	Curve,
	/// <summary>Over something, and down behind it.</summary>
	Drop,
}
