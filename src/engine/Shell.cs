namespace Engine;

/// <summary>
/// Gives access to the clipboard, the browser and the window. This base class is for tests: it simulates the clipboard and doesn't open any
/// web pages.
/// </summary>
public class Shell
{
	public virtual string Clipboard { get; set; } = "";

	/// <summary>Whether the window covers the whole screen.</summary>
	public virtual bool FullScreen { get; set; }

	/// <summary>A notification that is shown in the window's title while the player uses another program. Empty if there is none.</summary>
	public virtual string Notice { get; set; } = "";

	/// <summary>The last URL that the game tried to open.</summary>
	public Uri? Opened { get; private set; }

	public virtual void Open(Uri address) => Opened = address;
}
