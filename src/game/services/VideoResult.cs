namespace ZT4.Client;

/// <summary>How a rewarded video ended.</summary>
public enum VideoResult
{
	/// <summary>The player watched the video to its end.</summary>
	Completed,

	ClosedEarly,

	/// <summary>The ad network failed to show the video.</summary>
	NotShown,
}
