using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// Adds a target to the goal. The target either stays in one place or moves between random places at the edges of the goal.
/// </summary>
public sealed class VC_PveBaZi : VC_PveBase
{
	PveBazi? baZi;
	Vector3 fixedTypePos;

	static bool Moves => Level.levelType == PveLevelType.Target_Moved;

	/// <summary>How far the current task rotates the goal, in degrees.</summary>
	static float GoalRotation => Level.advancedSettings.Find(static s => s.type == PveAdvancedModeType.GoalRotate)?.data.Get<float>("angle") ?? 0;

	static bool IsCoin => Level.data.Get<string>("type") == "coin";

	public override bool NeedNotify() => Career.CurrLevelInfo is { mode: PveMode.Target };

	public override void LevelInit()
	{
		if (Goal.GetGoal() is not { } goal || PveModels.Spawn(IsCoin ? "coin_bazi" : "bazi") is not { } node)
			return;
		node.SetParent(goal.Node);
		node.LocalScale = new(Level.data.Get<float>("scale") is > 0 and var scale ? scale : 1);
		baZi = node.Add<PveBazi>();
		var goalInside = goal.GoalBounds;
		baZi.SetArea(goalInside);
		// If the goal is rotated, one side of it is further away than usual. Shots end at the goal line, so move the line back as well.
		// Otherwise, the ball couldn't reach a target on that side.
		MoveGoalLine(goalInside.Min.Z + goalInside.Size.X / 2 * MathF.Abs(MathF.Sin(GoalRotation * MathF.PI / 180)));
		if (Moves)
			baZi.SetUp(Level.data.Get<float>("speed"));
		else
		{
			var column = Level.data.Get<float>("column") is > 0 and var fixedColumn ? (int)fixedColumn : Chance.Game.Next(baZi.Columns) + 1;
			fixedTypePos = baZi.CellCentre(column, Chance.Game.Next(baZi.Rows) + 1);
		}
		goal.RefreshCollider();
	}

	public override void LevelStart()
	{
		if (baZi.Live() is not { } target)
			return;
		target.ResetRotation();
		if (Moves)
			target.StartMove();
		else
			target.Place(fixedTypePos);
	}

	public override void OnFixedUpdate() => baZi.Live()?.Move();

	public override void LevelFinished(bool win, bool force)
	{
		if (!win || baZi.Live() is not { } target)
			return;
		target.Break();
		SoundsManger.Instance.Play(IsCoin ? SoundID.PrizeGet : SoundID.Success1, false, false);
		if (IsCoin)
			target.SpawnCoin();
		target.StopMove();
	}

	public override void LevelExit()
	{
		if (baZi.Live() is not { } target)
			return;
		// Remove the target before updating the goal's collision shape, which would otherwise still contain the target.
		target.Node.SetParent(null);
		target.Node.Destroy();
		baZi = null;
		RestoreGoalLine();
		Goal.GetGoal()?.RefreshCollider();
	}
}
