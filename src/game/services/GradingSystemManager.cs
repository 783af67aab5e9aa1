namespace ZT4.Client;

/// <summary>Remembers whether to ask the player to rate the game.</summary>
public sealed class GradingSystemManager : Singleton<GradingSystemManager>
{
	/// <summary>Whether the player has already answered the request to rate the game.</summary>
	public bool IsOpened => Archive.GetIsShowedGradingView();

	/// <summary>Whether the hub should ask the player to rate the game. Becomes true when they win a match and have enough fans.</summary>
	public bool canOpen { get; private set; }

	public void AllowRequest() => canOpen = true;

	public void OnAnswered()
	{
		canOpen = false;
		Archive.SetIsShowGradingView(true);
	}
}
