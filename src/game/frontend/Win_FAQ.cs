namespace ZT4.Client;

/// <summary>Questions and answers; the practice can be played again from here.</summary>
public sealed class Win_FAQ : UIWindowBase
{
	/// <summary>The practice runs once more.</summary>
	public static bool isFAQ { get; set; }

	/// <summary>How far the player was before it began; he is there again when it ends.</summary>
	public static GuidLevel beforeGuidLevel { get; set; }
}
