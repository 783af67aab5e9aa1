using System.Numerics;
using Engine;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

/// <summary>The pitch with a career task, without any user interface or opponent.</summary>
sealed class CareerPitch : IDisposable
{
	readonly Pitch pitch = new(Dummys.DummyType.Dummy_BallPVE, hasKeeper: false);

	public CareerPitch()
	{
		Game.Instance.Enter(GAME_TYPE.GAME_PVE);
		Career.LoadRecord(new());
	}

	public static PVEServer Career => PVEServer.Instance;

	public static PveLevelSetting Task => Career.CurrLevelInfo!;

	public IReadOnlyList<string> Errors => pitch.Errors;

	/// <returns>Whether the level has this task</returns>
	public static bool Enter(int level, int task)
	{
		if (!Career.HasLevel(level, task))
			return false;
		Leave();
		Career.SelectBaseLevel = level;
		while (Career.CurrLevel!.subNum < task)
		{
			Career.CurrLevel.SetCompleted(true);
			Career.MoveToNextLevel();
		}
		return true;
	}

	/// <summary>Removes the current task. The engine destroys the objects of the task at the end of a frame.</summary>
	public static void Leave()
	{
		Career.ForceFinishLevel();
		Career.ReturnToStartLevel();
		World.Frame(0);
	}

	/// <summary>Takes one shot at the current career task. Moving targets stand still, so that the shot doesn't have to predict their path.</summary>
	/// <param name="shot">Creates the shot after the objects of the task have been placed</param>
	/// <returns>Whether the shot has won the task, or counts in a series</returns>
	public bool TakeShot(Func<SShootingParams> shot)
	{
		Career.BeforeLevelPrepare();
		Career.PrepareLevel();
		World.All<PveBazi>().FirstOrDefault(static target => !target.Gone)?.StopMove();
		pitch.Ball.ResetBallState();
		pitch.Me.Shoot(shot());
		pitch.Ball.Shoot();
		for (var i = 0; i < 150 && pitch.Ball.BallResult == BallResult.Unknow; i++)
		{
			pitch.Ball.OnFixedUpdate();
			Career.OnFixedUpdate();
		}
		Career.ReceiveMyMsg(new ShootingResultMsg { IsGoal = pitch.Ball.BallResult == BallResult.Goal });
		for (var i = 0; i < 100 && !Career.LevelFinished; i++)
			Career.OnFixedUpdate();
		var won = Career is { LevelFinished: true, CurrLevel.complete: true } || Task.IsSeries && Career.Points > 0;
		Career.ForceFinishLevel();
		Career.RestartCurrLevel();
		return won;
	}

	/// <summary>Returns a shot that reaches a position in the scene, regardless of the wind.</summary>
	/// <param name="time">The flight time, in milliseconds</param>
	/// <param name="curve">How far the path of the ball bends to the left, in metres, or a negative value to bend it to the right</param>
	/// <param name="rise">How high the ball rises above its start, in metres, or 0 for the most direct path</param>
	public static SShootingParams ShotAt(Vector3 target, float time = 700, float curve = 0, float rise = 0)
	{
		var ball = Ball.GetBall()!.GetPosition();
		var distance = CoordinateSysExt.ToMyVector3(target) - ball;
		var gravity = Player.GetShooterConfig<float>("BallGravity");
		var (curl, velocity) = (0f, AITool.CalSpeedByTime(distance, time, gravity, 0));
		if (curve != 0)
		{
			var sideways = Vector3.Normalize(new(-distance.Y, distance.X, 0)) * curve * 100;
			velocity = AITool.CalBanaByTimeAndPoint4(ball, ball + distance / 2 + sideways, ball + distance, gravity, time, 0, out curl);
		}
		else if (rise > 0)
			velocity = AITool.CalDropBallPoiont(ball, ball + new Vector3(0, 0, rise * 100), ball + distance, gravity, 500, out time);
		velocity -= (Court.GetCourt()!.WindAcceleration + new Vector3(Player.GetShooterConfig<float>("AccForward"), 0, 0)) * time / 2;
		return new() { Speed = 1, Direction = { velocity.X, velocity.Y, velocity.Z }, Strength = 1, RotSpeed = curl };
	}

	public void Dispose()
	{
		Leave();
		pitch.Dispose();
	}
}
