namespace ZT4.Client;

public enum AdKind
{
	/// <summary>The player asks for it and gets something for it.</summary>
	Rewarded,

	/// <summary>Between two screens; he can close it soon.</summary>
	FullPage,
}
