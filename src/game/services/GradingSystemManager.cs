namespace ZT4.Client;

/// <summary>Asks the player once how he likes the game.</summary>
public sealed class GradingSystemManager : Singleton<GradingSystemManager>
{
	/// <summary>He has answered, for good.</summary>
	public bool IsOpened => Archive.GetIsShowedGradingView();

	/// <summary>He has just won, with fans enough to know what he thinks.</summary>
	public bool canOpen { get; private set; }

	public void AllowRequest() => canOpen = true;

	public void OnAnswered()
	{
		canOpen = false;
		Archive.SetIsShowGradingView(true);
	}
}
