using System.Numerics;
using Engine;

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

	// A shot is over once the ball has passed this line.

	Vector3? usualGoalLine;

	static Node? GoalLine => Dummys.Instance.GetDummyTransform(Dummys.DummyType.GoalLine);

	/// <summary>Lets a shot go on, or end, at another depth than the goal's.</summary>
	protected void MoveGoalLine(float depth)
	{
		if (GoalLine is not { } line)
			return;
		usualGoalLine ??= line.Position;
		line.Position = line.Position with { Z = depth };
	}

	protected void ReturnGoalLine()
	{
		if (usualGoalLine is { } usual && GoalLine is { } line)
			line.Position = usual;
		usualGoalLine = null;
	}
}
