namespace ZT4.Client;

/// <summary>A robot's role in the current round.</summary>
public enum GameState
{
	GST_Others,
	GST_Shooting,
	GST_GKeeping,
}
