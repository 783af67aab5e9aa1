namespace ZT4.Client;

public enum AdKind
{
	/// <summary>A video that players watch to get a reward.</summary>
	Rewarded,

	/// <summary>An interstitial between two screens. The player can close it after a few seconds.</summary>
	FullPage,
}
