namespace ZT4.Client;

public enum AdKind
{
	/// <summary>A video that players watch to get a reward.</summary>
	Rewarded,

	/// <summary>A full-screen ad, which the player can close after a few seconds.</summary>
	Interstitial,
}
