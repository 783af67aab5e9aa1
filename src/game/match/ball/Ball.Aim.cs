using System.Numerics;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Calculates a shot from an aiming direction instead of a swipe, for example when the time to shoot has run out.
partial class Ball
{
	const string PlaneName = "GoalPlane", FloorName = "Floor";

	/// <summary>Calculates a shot from an aiming direction and the point at which the foot hits the ball.</summary>
	/// <param name="touchPoint">Where the foot hits the ball, relative to its centre. X adds curl, and a lower Y gives a higher shot</param>
	/// <param name="ballForward">The aiming direction, in world coordinates</param>
	/// <param name="kickCal">Whether the curl skill may bend the shot</param>
	public bool CnvTouchsToSpeed(Vector2 touchPoint, float touchSpeedFactor, SShootingParams speed, Vector3 ballForward, bool kickCal)
	{
		var power = BallFactorToSpeed(touchSpeedFactor);
		var curl = Player.GetShooterConfig<float>("MaxHorLeftAcc") * power / Player.GetShooterConfig<float>("MaxBallSpeed_CurvCtrl");
		var side = touchPoint.X;
		speed.Strength = touchSpeedFactor;
		if (kickCal && SkillManager.Instance.IsUsingSkill(SkillName.BannaBall))
		{
			side = ballForward.X > 0 ? 1 : -1;
			if (FindCurveAroundWall(ballForward, power, -curl * side) is { } curvedShot)
			{
				CopyShot(speed, curvedShot);
				return true;
			}
		}

		float minElevation = Player.GetShooterConfig<float>("minElevationAngle"),
			maxElevation = Player.GetShooterConfig<float>("maxElevationAngle");
		var elevation = touchPoint.Y > 0 ? (1 - touchPoint.Y) * minElevation : minElevation - touchPoint.Y * (maxElevation - minElevation);
		var horizontal = ballForward.ResetY();
		var direction = Vector3.Transform(horizontal, Rotations.Around(new(1, 0, -horizontal.X / horizontal.Z), -elevation));
		speed.Speed = power;
		speed.RotSpeed = -1000 * curl * side;
		SetDirection(speed, Vector3.Normalize(CoordinateSysExt.ToMyVector3(direction)));
		return true;
	}

	static void SetDirection(SShootingParams shot, Vector3 direction)
	{
		shot.Direction.Clear();
		shot.Direction.Add(direction.X);
		shot.Direction.Add(direction.Y);
		shot.Direction.Add(direction.Z);
	}

	static void CopyShot(SShootingParams shot, SShootingParams source)
	{
		(shot.Speed, shot.RotSpeed) = (source.Speed, source.RotSpeed);
		shot.Direction.Clear();
		shot.Direction.Add(source.Direction);
	}

	// Halves the curl until the shot can reach the target.
	SShootingParams? FindCurveAroundWall(Vector3 forward, float power, float curl)
	{
		const int Tries = 52;
		if (HitSurface(new(Node.Position, Vector3.Normalize(forward)), PlaneName) is not { } aim)
			return null;

		var offset = aim - position;
		for (var i = 0; i < Tries; i++, curl /= 2)
			if (GetBannaBallPara(offset, power, curl) is { } found)
			{
				if (!found.Direction.Any(float.IsNaN))
					return found;
				Log.Error($"[Ball] init speed error! targetOffset = {offset}, speed = {power}, horiAcc = {curl}");
				break;
			}
		Log.Error("[Ball] failed to find a ball curve");
		return null;
	}

	/// <summary>
	/// Returns a shot with the given curl that reaches the target. Returns null if the target is out of reach or the shot would bend too
	/// sharply.
	/// </summary>
	public SShootingParams? GetBannaBallPara(Vector3 targetOffset, float speed, float horiAcc)
	{
		const float MaxAngle = 45, MinBendAngle = 120;
		var gravity = Player.GetShooterConfig<float>("BallGravity");
		var (target, curl) = (targetOffset with { Z = Math.Max(targetOffset.Z, 0) }, 1000 * horiAcc);
		List<Vector3> velocities = [.. AITool.CalcSpeedDirection(target, speed, curl, gravity),
			.. AITool.CalSpeedDirectionWithReboundOnce(target, speed, curl, gravity)];
		if (velocities.Count == 0)
			velocities = [.. AITool.CalSpeedDirWithGround(target, speed, curl)
				.Select(v => v with { Z = MathF.Sqrt(2 * gravity * target.Z) })];
		velocities = AITool.FilterInvalidShootPara(velocities, 0, MaxAngle, MaxAngle);
		if (velocities.Count == 0)
			return null;

		var velocity = velocities[Chance.Game.Next(velocities.Count)];
		var acceleration = horiAcc / 1000;
		var turningTime = MathF.Abs(velocity.Y / acceleration);
		Vector2 turningPoint = new(velocity.X * turningTime, velocity.Y * turningTime - acceleration * turningTime * turningTime / 2),
			end = new(target.X, target.Y);
		if (MathF.Abs(turningPoint.X) <= MathF.Abs(target.X)
			&& Rotations.Angle(new(-turningPoint, 0), new(end - turningPoint, 0)) < MinBendAngle)
			return null;
		return new() { Direction = { velocity.X, velocity.Y, velocity.Z }, RotSpeed = curl, Speed = 1 };
	}

	/// <summary>
	/// Returns where a ray hits the ground or the plane of the goal, or null. Other objects are ignored, so they can't distort a shot.
	/// </summary>
	/// <param name="surfaceName">The name of the only surface to test, or null for both</param>
	static Vector3? HitSurface(Ray ray, string? surfaceName = null)
	{
		foreach (var hit in RayCast.All(ray))
			if (surfaceName == null ? hit.Node.Name is PlaneName or FloorName : hit.Node.Name == surfaceName)
				return CoordinateSysExt.ToMyVector3(hit.Point);
		return null;
	}
}
