namespace ZT4.Client;

public enum AdKind
{
	/// <summary>A video that players watch to get a reward.</summary>
	Rewarded,

	/// <summary>A full-page ad between two screens, which the player can close after a few seconds.</summary>
	FullPage,
}
