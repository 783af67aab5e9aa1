using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Adds the object that the player has to knock over with the ball.</summary>
public sealed class VC_PveKnockDown : VC_PveBase
{
	const int ChairModels = 4;

	/// <summary>
	/// How long the game waits for the target object to fall over after the ball has hit it, in seconds. If the object is still moving by
	/// then, the game waits until it has come to rest.
	/// </summary>
	const float WatchTime = 2;

	/// <summary>The angle from which an object on the ground counts as knocked over, in degrees.</summary>
	const float FallenAngle = 50;

	Node? item;
	PveObstacle? chair;
	TumblingBox? body;
	Vector3 initPos, lastBallPos;
	Quaternion standingRotation = Quaternion.Identity;
	float watchTimeLeft;
	bool judge;

	/// <summary>The node that stands on the ground: the chair if there is one, otherwise the object to knock over.</summary>
	public Node? NodeOnGround => chair.Live()?.Node ?? item.Live();

	public void MoveTo(Vector3 position)
	{
		initPos = position;
		MoveGoalLine(position.Z);
		LevelPrepare();
	}

	public override bool NeedNotify() => Career.CurrLevelInfo is { mode: PveMode.KnockDown };

	public override void LevelInit()
	{
		item = PveModels.Spawn(Level.data.Get<string>("item") ?? "");
		if (item == null)
			return;
		// Turn the target, which the player has to knock over, so that its front faces the shooter.
		standingRotation = Rotations.Look(-Vector3.UnitZ) * item.Rotation;
		if (Level.data.Get<float>("scale") is > 0 and var scale)
			item.LocalScale = new(scale);
		if (Level.levelType == PveLevelType.KnockDown_Chair)
			chair = PveObstacle.Spawn("chair",
				"chair" + (Level.data.Get<string>("chair") ?? (Chance.Game.Next(ChairModels) + 1).ToString()));
		initPos = Level.data.Get<string>("pos") is { } pos ? PVEServer.ParsePos(pos) : GetRandomPos();

		// A shot ends where the object stands.
		MoveGoalLine(initPos.Z);
	}

	static Vector3 GetRandomPos() =>
		(Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGK)?.Position ?? Vector3.Zero)
			+ new Vector3(Chance.Game.NextSingle() * 4 - 2, 0, -1);

	public override void LevelPrepare()
	{
		if (item.Live() is not { } target)
			return;
		var position = initPos;
		Bounds? seat = null;
		if (chair.Live() is { } chairObstacle)
		{
			chairObstacle.StandAt(initPos);
			position = chairObstacle.Node.FindChildRecursive("ItemRoot")?.Position ?? position;
			seat = chairObstacle.Node.FindChildRecursive("BodySeat")?.Get<Collider>()?.WorldBounds;
		}
		target.SetPose(position, standingRotation);
		body = new(target, seat);
		lastBallPos = BallPos;
		judge = false;
	}

	static Vector3 BallPos => Ball.GetBall() is { } ball ? CoordinateSysExt.ToEngineVector3(ball.GetPosition()) : Vector3.Zero;

	public override void OnFixedUpdate()
	{
		if (body == null || item.Live() == null)
			return;
		var ballPos = BallPos;
		var touched = body.Step(Time.DeltaTimeS, lastBallPos, ballPos, Ball.BallRadius / Constants.COORDINATE_SCALE);
		lastBallPos = ballPos;
		if (touched && !judge && !Career.LevelFinished)
		{
			(judge, watchTimeLeft) = (true, WatchTime);
			Career.RecordTouch();
			SoundsManger.Instance.Play(SoundID.Ball_Hit_Bar, false, false);
		}
		if (!judge)
			return;
		watchTimeLeft -= Time.DeltaTimeS;
		if (chair != null ? body.OnFloor : Tilt >= FallenAngle)
			Report(true);
		else if (watchTimeLeft <= 0 && body.Resting)
			Report(false);
	}

	/// <summary>
	/// How far the object that the player has to knock over leans from the vertical, in degrees. The forward axis of its 3D model points up
	/// while the object stands, so this is the axis to measure.
	/// </summary>
	float Tilt => Rotations.Angle(item!.Forward, Vector3.UnitY);

	void Report(bool fallen)
	{
		judge = false;
		Career.HandleKnockDownResult(fallen);
	}

	public override void LevelExit()
	{
		if (item == null)
			return;
		item.Live()?.Destroy();
		chair?.Remove();
		(item, chair, body, judge) = (null, null, null, false);
		RestoreGoalLine();
	}
}
