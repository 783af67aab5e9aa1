namespace ZT4.Client;

/// <summary>One thing that levels bring into the scene. It stays for all attempts at a level and leaves nothing behind.</summary>
public abstract class VC_PveBase
{
	protected static PVEServer Career => PVEServer.Instance;

	/// <summary>The level that is being played.</summary>
	protected static PveLevelSetting Level => Career.CurrLevelInfo!;

	/// <summary>It takes part in the present level.</summary>
	public virtual bool NeedNotify() => Career.CurrLevelInfo != null;

	/// <summary>Once a level.</summary>
	public virtual void LevelInit() { }

	/// <summary>Before each attempt.</summary>
	public virtual void LevelPrepare() { }

	public virtual void LevelStart() { }

	/// <param name="force">the player left</param>
	public virtual void LevelFinished(bool win, bool force) { }

	/// <summary>Undoes all that it did.</summary>
	public virtual void LevelExit() { }

	/// <summary>Once a logic frame.</summary>
	public virtual void OnFixedUpdate() { }
}
