using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

/// <summary>The attributes of a player, from 0 to 100.</summary>
public readonly record struct PlayerAttributes(int Power, int Accuracy, int Curl, int Handling, int Agility)
{
	/// <summary>The attributes with the equipment of a new player, and with the best equipment.</summary>
	public static readonly PlayerAttributes NewPlayer = new(22, 22, 22, 22, 22), Best = new(96, 99, 86, 87, 91);

	public static PlayerAttributes All(int value) => new(value, value, value, value, value);

	/// <summary>
	/// The attributes in the game's own format. Reaction, elevation and endurance always meet the requirements of the stadium.
	/// </summary>
	public FinalAttr Attributes => new()
	{
		Power = Power, Accuracy = Accuracy, LeftCurl = Curl, RightCurl = Curl, BallHolding = Handling, InitialPassion = Agility,
		Diving = Agility, SideStep = Agility, Reaction = 50, Elevation = 50, Endurance = 50,
	};
}

/// <summary>
/// Simulates many shots between an average player and a robot, without rendering them. Tests and benchmarks use it to measure how difficult
/// the game is.
/// </summary>
public sealed class ShotSimulation : IDisposable
{
	// The input of an average player. AimError and DivePositionError are in centimetres, swipe speeds in pixels per millisecond, and
	// DiveTimeError in milliseconds.
	const float AimError = 33, SwipeSpeed = 2.5f, SwipeSpeedError = 0.8f, MinSwipeSpeed = 0.7f, SwipeCurve = 0.35f,
		DivePositionError = 55, DiveTimeError = 90;

	/// <summary>How long before the ball's arrival a human keeper's dive should reach its target, in milliseconds.</summary>
	const float DiveLeadTime = 90;

	/// <summary>How many logic frames to wait until a skill has taken full effect.</summary>
	const int SkillFrames = 45;

	/// <summary>The skill that the local player uses before each shot, and its level.</summary>
	public (SkillName Name, int Level)? Skill { get; set; }

	readonly Pitch pitch = new();
	readonly MessageRecorder recorder = new();
	readonly VirtualClient robot;
	readonly (Vector3 Position, Quaternion Rotation, float FieldOfView) initialView;

	public ShotSimulation()
	{
		robot = new(recorder);
		var camera = Camera;
		initialView = (camera.Node.Position, camera.Node.Rotation, camera.FieldOfView);
	}

	static Camera Camera => CameraManager.Instance!.ShootCamera!;

	/// <returns>How many of the local player's shots are goals, in percent</returns>
	public float PlayerGoalRate(int count, PlayerAttributes me, int grade, bool isCurled = false) =>
		MeasureGoalRate(count, me, grade, () => Shoot(isCurled));

	/// <summary>Returns how many of the robot's shots are goals, in percent.</summary>
	public float RobotGoalRate(int count, PlayerAttributes me, int grade) => MeasureGoalRate(count, me, grade, FaceRobotShot);

	float MeasureGoalRate(int count, PlayerAttributes me, int grade, Func<bool> takeShot)
	{
		var tuning = GameConfigurations.Instance;
		pitch.Me.ApplyAttributes(me.Attributes, tuning.SetMyBaseConfig, true);
		pitch.Opponent.ApplyAttributes(PlayerAttributes.All(10 + grade * 17 / 10).Attributes, tuning.SetOppBaseConfig, true);
		pitch.Opponent.Profile.BasicData.RobotGrade = (uint)grade;
		return 100f * Enumerable.Range(0, count).Count(_ => takeShot()) / count;
	}

	bool Shoot(bool isCurled)
	{
		Begin(iKeep: false);
		robot.ReciveMessage(new StartKeepingMsg());
		SShootingParams shot;
		do
		{
			var side = Chance.Game.Next(2) * 2 - 1;
			Vector3 aim = new(3000, side * Uniform(130, 290) + AimError * Normal(), Uniform(25, 185) + AimError * Normal());
			Vector2 from = pitch.BallOnScreen, to = Pitch.OnScreen(aim with { Z = Math.Max(aim.Z, Ball.BallRadius) });
			var swipe = to - from;
			var middle = from + swipe / 2 + new Vector2(MathF.Sign(swipe.X) * (isCurled ? SwipeCurve * swipe.Length() : 0), 0);
			var length = Vector2.Distance(from, middle) + Vector2.Distance(middle, to);
			var speed = Math.Max(SwipeSpeed + SwipeSpeedError * Normal(), MinSwipeSpeed);
			shot = pitch.Me.CalShootParas(Pitch.Swipe((int)(length / speed), from, middle, to));
		}
		while (shot.Direction.All(static part => part == 0));
		shot.Strength = pitch.Ball.TouchSpeedFactor;
		Player.AddShotError(shot);
		Kick(shot);

		recorder.Dive = null;
		robot.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgBallShooted).Put("para", shot));
		if (recorder.Dive is { } dive)
			Game.Instance.ReciveMessage(dive);
		return IsGoal();
	}

	bool FaceRobotShot()
	{
		Begin(iKeep: true);
		robot.ReciveMessage(new StartShootingMsg());
		robot.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView));
		for (recorder.Shot = null; recorder.Shot == null; robot.OnUpdate())
			FrameManager.Instance.OnFixUpdate();
		var shot = recorder.Shot;
		Begin(iKeep: true);
		Kick(shot);

		var ball = pitch.Ball;
		var flight = AITool.GetBallArriveGoalTime(shot, 10);
		var ballTarget = ball.GetFuturePosition(flight);
		SGKeepingParams dive = new() { Velocity = { 0, 0, 0 }, Direction = { 0, 0, 0 }, Touch = { 0, 0 } };
		var keeper = pitch.Me.GetPosition();
		var diveTarget = new Vector3(keeper.X, ballTarget.Y + DivePositionError * Normal(),
			Math.Max(0, ballTarget.Z + DivePositionError * Normal()));
		pitch.Me.GetDiveParams(keeper + (diveTarget - keeper) * Player.GetKeeperConfig<float>("Att_LeapingScale"), dive, out var time);
		const float FrameTime = 1000 / 30f;
		var wait = flight - time - DiveLeadTime + DiveTimeError * Normal();
		for (; wait > FrameTime && ball.BallResult == BallResult.Unknow; wait -= FrameTime)
			pitch.Step();
		Pitch.Command(new SyncGKeepingCmdMsg { KeepParams = dive });
		return IsGoal();
	}

	void Begin(bool iKeep)
	{
		SkillManager.Instance.ReleaseSkill();
		pitch.StartRound(iKeep);
		if (Skill is var (skill, level))
		{
			SkillManager.Instance.UseAbility((int)skill, level, SkillUser.MyPlayer);
			for (var i = 0; i < SkillFrames; i++)
				pitch.Step();
		}
		// Reset the camera, because it has followed the ball. The conversion of swipes depends on its position.
		var camera = Camera;
		(camera.Node.Position, camera.Node.Rotation, camera.FieldOfView) = initialView;
	}

	void Kick(SShootingParams shot)
	{
		Pitch.Command(new SyncShootingCmdMsg { BallParams = shot });
		for (var i = 0; i < 90 && pitch.Ball.BallState == BallState.Ready; i++)
			pitch.Step();
	}

	bool IsGoal()
	{
		for (var i = 0; i < 120 && pitch.Ball.BallResult == BallResult.Unknow; i++)
			pitch.Step();
		return pitch.Ball.BallResult == BallResult.Goal;
	}

	static float Uniform(float from, float to) => from + (to - from) * Chance.Game.NextSingle();

	static float Normal() => MathF.Sqrt(-2 * MathF.Log(1 - Chance.Game.NextSingle())) * MathF.Cos(2 * MathF.PI * Chance.Game.NextSingle());

	public void Dispose() => pitch.Dispose();

	sealed class MessageRecorder : IServer
	{
		public SShootingParams? Shot { get; set; }

		public SyncGKeepingCmdMsg? Dive { get; set; }

		public void ReceiveOppMsg(IMessage message)
		{
			if (message is SyncShootingCmdMsg shot)
				Shot = shot.BallParams;
			else if (message is SyncGKeepingCmdMsg { KeepParams.IsShortJump: var isShortJump } dive
				&& !(isShortJump && dive.KeepParams.Velocity.All(static v => v == 0) && dive.KeepParams.Touch is [35 or -35, 25]))
				Dive = dive;
		}
	}
}
