namespace ZT4.Client;

/// <summary>Asks the player once how he likes the game.</summary>
public sealed class GradingSystemManager : Singleton<GradingSystemManager>
{
	public bool IsOpened, canOpen;
}
