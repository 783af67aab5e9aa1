using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Decides where and how hard a robot shoots.
partial class VirtualClient
{
	const float MinShotSpeed = 1.05f;

	/// <summary>
	/// The maximum speed of shots that robots choose themselves, as a fraction of the maximum ball speed. Shots copied from real players can
	/// be harder.
	/// </summary>
	const float MaxSpeedShare = 0.6f;

	/// <summary>
	/// The maximum curl of shots that robots choose themselves, as a fraction of the maximum curl. Shots copied from real players can curve
	/// more.
	/// </summary>
	const float MaxCurlShare = 0.4f;

	/// <summary>The fraction of a robot's missed shots that aim at a post or the bar. The others go wide.</summary>
	const float PostShare = 0.3f;

	/// <summary>How many logic frames a robot searches for a suitable shot before it simply shoots straight at the goal.</summary>
	const int MaxTries = 32;

	/// <summary>The ID of the skill that always adds curl to a shot.</summary>
	const int BananaBall = 3;

	/// <summary>
	/// How long a robot waits before its next shot after the keeper has got up, in milliseconds. Only used in timed career tasks.
	/// </summary>
	const uint PauseForKeeper = 100;

	int failedTries;

	void ShootIfDue()
	{
		if (FrameManager.Instance.Replaying || sendShootingCmdTime is not { } shotTime)
			return;
		if (waitsForSkillChoice && !SkillManager.Instance.CanUseMore)
		{
			waitsForSkillChoice = false;
			sendShootingCmdTime = Math.Min(shotTime, Math.Max(MatchClock.GetFrameTime() + MinWait, lastSkillTime));
		}
		if (WaitsForKeeper())
			sendShootingCmdTime = Math.Max(shotTime, MatchClock.GetFrameTime() + PauseForKeeper);
		if (MatchClock.GetFrameTime() < sendShootingCmdTime)
			return;

		if (currentRefShootData?.ShootingParas is { BallParams: not null } recorded && !Game.Instance.IsBeginner)
			Shoot(new(recorded) { FrameId = MatchClock.FrameId + 2 });
		else if (FindShot() is { } shot)
			Shoot(new() { BallParams = shot, FrameId = MatchClock.FrameId + 2 });
	}

	/// <summary>
	/// Whether the robot has to delay its next shot because the keeper is still getting up. This only happens in timed career tasks.
	/// </summary>
	static bool WaitsForKeeper() => Game.Instance.GameType == GAME_TYPE.GAME_PVE && PVEServer.Instance.CurrLevelInfo is { IsSeries: true }
		&& Player.GetKeeper() is { IsReadyForShot: false };

	void Shoot(SyncShootingCmdMsg command)
	{
		server.ReceiveOppMsg(command);
		sendShootingCmdTime = null;
		failedTries = 0;
		expectsSkill = SkillManager.Instance.UsedSkillCount > 0;
	}

	/// <summary>
	/// Chooses a random target and a shot that reaches it. Returns null if this attempt found no shot; the next logic frame tries again.
	/// </summary>
	SShootingParams? FindShot()
	{
		if (Ball.GetBall() is not { } ball || Goal.GetGoal() is not { } goal)
			return null;

		var grade = Player.GetShooter()?.Profile.BasicData?.RobotGrade ?? 1;
		var exponent = 2 - 1.9f * grade / MaxGrade;
		float minSpeed = Player.GetShooterConfig<float>("MinBallSpeed"), maxSpeed = Player.GetShooterConfig<float>("Att_BallSpeed_Max");
		var speed = Math.Max(MinShotSpeed, minSpeed + (MaxSpeedShare * maxSpeed - minSpeed) * Skewed());
		var strength = Math.Clamp((speed - minSpeed) / (maxSpeed - minSpeed), 0, 1);
		var from = ball.GetPosition();

		var target = ChooseTarget(goal, grade, Skewed());
		var curl = ChooseCurl(grade, speed / (MaxSpeedShare * maxSpeed), target.Y > 0);
		var gravity = Player.GetShooterConfig<float>("BallGravity");
		List<Vector3> velocities =
		[
			.. AITool.CalcSpeedDirection(target - from, speed, curl, gravity),
			.. AITool.CalSpeedDirectionWithReboundOnce(target - from, speed, curl, gravity),
		];
		var toKeeper = goal.GetKeeperPos() - from;
		velocities.RemoveAll(velocity => !IsPlausibleShot(velocity, toKeeper));

		if (velocities.Count > 0)
		{
			// The shot was calculated without wind, so switch the wind off.
			if (Court.GetCourt() is { } court)
				court.WinDir = Vector3.Zero;
			return Shot(CoordinateSysExt.RandomGet(velocities, Chance.Game), 1, curl);
		}
		return ++failedTries < MaxTries ? null
			: Shot(Vector3.Normalize(AITool.GenerateGoalInnerPos(Skewed()) - from), speed, 0);

		// Returns a random number from 0 to 1. For robots with a high grade, it is usually close to 1.
		float Skewed() => MathF.Pow(Chance.Game.NextSingle(), exponent);

		SShootingParams Shot(Vector3 direction, float speed, float curl) => new()
		{
			Direction = { direction.X, direction.Y, direction.Z },
			Speed = speed,
			RotSpeed = curl,
			Strength = strength,
		};
	}

	static Vector3 ChooseTarget(Goal goal, uint grade, float spread)
	{
		var outwardOffset = Player.GetShooterConfig<float>("ShootRobDesPosOffset");
		// In career mode, robots aim near the centre of the goal at first and closer to the corners in later levels.
		if (Game.Instance.GameType == GAME_TYPE.GAME_PVE && (float)grade / MaxGrade is var skill)
			return AimPastStandingKeeper(AITool.GenerateGoalInnerPos(spread * (0.2f + 0.8f * skill) + outwardOffset * skill),
				goal.GetKeeperPos().Y);

		var weakness = MaxGrade - (float)grade;
		var missChance = Math.Clamp(weakness * weakness / 10000 + Player.GetShooterConfig<float>("ShootRobLoseProbilityOffset"), 0, 1);
		if (Chance.Game.NextSingle() > missChance)
			return AITool.GenerateGoalInnerPos(spread + outwardOffset);

		return Chance.Game.NextSingle() < PostShare ? goal.GetRandPosOnPole() : AITool.GenerateGoalOuterPos(1.2f);
	}

	/// <summary>
	/// Moves the target of a robot's shot away from the keeper. Otherwise, players could win career levels as keeper without moving.
	/// </summary>
	static Vector3 AimPastStandingKeeper(Vector3 aim, float keeperY)
	{
		const float MinDistance = 115, MaxDistance = 300;
		var offset = aim.Y - keeperY;
		var distance = Math.Min(MinDistance + MathF.Abs(offset) * (1 - MinDistance / MaxDistance), MaxDistance);
		return aim with { Y = keeperY + MathF.CopySign(distance, offset) };
	}

	/// <param name="relativeSpeed">The shot's speed relative to the maximum for robots, from 0 to 1</param>
	float ChooseCurl(uint grade, float relativeSpeed, bool left)
	{
		var chance = Game.Instance.IsBeginner ? 0 : 0.017f * grade;
		if (Chance.Game.NextSingle() >= chance && useSkillID != BananaBall)
			return 0;

		var maxCurl = MaxCurlShare * Player.GetShooterConfig<float>("RotSpeed_Max");
		var curl = Uniform(chance * maxCurl * relativeSpeed, maxCurl);
		return left ? -curl : curl;
	}

	/// <summary>Whether a shot looks natural: neither too steep nor too far to the side.</summary>
	internal static bool IsPlausibleShot(Vector3 velocity, Vector3 toKeeper) =>
		Rotations.Angle(velocity.ResetY(), Vector3.UnitX) <= 60 && Rotations.Angle(velocity.ResetZ(), toKeeper.ResetZ()) <= 45;
}
