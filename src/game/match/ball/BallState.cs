namespace ZT4.Client;

public enum BallState
{
	/// <summary>On the kick spot, before the shot.</summary>
	Ready,
	Flying,
	/// <summary>Held by the keeper.</summary>
	BeHold,
	/// <summary>The shot has been judged, but the ball may still be moving.</summary>
	Done,
	/// <summary>Dropped by the keeper.</summary>
	Release,
}
