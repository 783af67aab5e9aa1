namespace Engine;

/// <summary>The system around the program, as a test has it: nothing opens, and what is copied stays in the game.</summary>
public class Shell
{
	public virtual string Clipboard { get; set; } = "";

	/// <summary>The window covers the whole screen.</summary>
	public virtual bool FullScreen { get; set; }

	/// <summary>What the player is to read although he looks at another window; empty for nothing.</summary>
	public virtual string Notice { get; set; } = "";

	/// <summary>The last address that was to be shown.</summary>
	public Uri? Opened { get; private set; }

	public virtual void Open(Uri address) => Opened = address;
}
