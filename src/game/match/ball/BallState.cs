namespace ZT4.Client;

public enum BallState
{
	/// <summary>On its kick spot.</summary>
	Ready,
	Flying,
	/// <summary>In the keeper's hands.</summary>
	BeHold,
	/// <summary>Goal or miss is settled; it still rolls.</summary>
	Done,
	/// <summary>The keeper let it fall.</summary>
	Release,
}
