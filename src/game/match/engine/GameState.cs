namespace ZT4.Client;

/// <summary>What a robot does in the round.</summary>
public enum GameState
{
	GST_Others,
	GST_Shooting,
	GST_GKeeping,
}
