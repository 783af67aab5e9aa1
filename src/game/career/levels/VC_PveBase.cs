using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Manages one kind of object that career tasks add to the scene. The objects stay for all attempts at a task and are removed afterwards.
/// </summary>
public abstract class VC_PveBase
{
	protected static PVEServer Career => PVEServer.Instance;

	/// <summary>The settings of the current career task.</summary>
	protected static PveLevelSetting Level => Career.CurrLevelInfo!;

	public virtual bool NeedNotify() => Career.CurrLevelInfo != null;

	/// <summary>Called once per task.</summary>
	public virtual void LevelInit() { }

	/// <summary>Called before each attempt at a task.</summary>
	public virtual void LevelPrepare() { }

	public virtual void LevelStart() { }

	/// <param name="force">Whether the task was aborted, for example because the player has left it</param>
	public virtual void LevelFinished(bool win, bool force) { }

	/// <summary>Undoes all changes to the scene.</summary>
	public virtual void LevelExit() { }

	/// <summary>Called in every logic frame.</summary>
	public virtual void OnFixedUpdate() { }

	Vector3? usualGoalLinePosition;

	static Node? GoalLine => Dummys.Instance.GetDummyTransform(Dummys.DummyType.GoalLine);

	/// <summary>Moves the goal line, which is where shots end. Call <see cref="RestoreGoalLine"/> after the career task.</summary>
	protected void MoveGoalLine(float depth)
	{
		if (GoalLine is not { } line)
			return;
		usualGoalLinePosition ??= line.Position;
		line.Position = line.Position with { Z = depth };
	}

	protected void RestoreGoalLine()
	{
		if (usualGoalLinePosition is { } usual && GoalLine is { } line)
			line.Position = usual;
		usualGoalLinePosition = null;
	}
}
