namespace Engine;

/// <summary>
/// Gives access to the operating system. This base class is used by tests: it opens nothing, and its clipboard is private to the game.
/// </summary>
public class Shell
{
	public virtual string Clipboard { get; set; } = "";

	/// <summary>Whether the window covers the whole screen.</summary>
	public virtual bool FullScreen { get; set; }

	/// <summary>A short text that should be visible even when another window is active, or an empty string.</summary>
	public virtual string Notice { get; set; } = "";

	/// <summary>The last URL that the game tried to open.</summary>
	public Uri? Opened { get; private set; }

	public virtual void Open(Uri address) => Opened = address;
}
