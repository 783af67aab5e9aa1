namespace ZT4.Client;

/// <summary>Decides when to ask the player for a rating. Each player is only asked once.</summary>
public sealed class GradingSystemManager : Singleton<GradingSystemManager>
{
	/// <summary>Whether the player has already answered the request for a rating.</summary>
	public bool IsOpened => Archive.GetIsShowedGradingView();

	/// <summary>Whether this is a good moment to ask for a rating: the player has just won and has enough fans.</summary>
	public bool canOpen { get; private set; }

	public void AllowRequest() => canOpen = true;

	public void OnAnswered()
	{
		canOpen = false;
		Archive.SetIsShowGradingView(true);
	}
}
