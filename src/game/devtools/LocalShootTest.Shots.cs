using System.Numerics;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Automatic shots
partial class LocalShootTest
{
	/// <summary>The delay between the use of a skill and the automatic shot that follows, in milliseconds of logic time.</summary>
	const uint SkillToShotDelayMs = 10;

	/// <summary>The speed of automatic shots, in centimetres per millisecond.</summary>
	const float AutoSpeed = 2;

	/// <summary>
	/// When the game shoots automatically in the practice range, it aims at least this far to the left or right of the keeper, in centimetres.
	/// </summary>
	const float MinKeeperDistance = 150;

	/// <summary>
	/// When the game shoots automatically in the practice range, it aims at least this high above the ground, in centimetres.
	/// </summary>
	const float MinTargetHeight = 150;

	const int MaxAttempts = 200;

	static Node? shootTargetObj;

	void AutoShoot(AutoKickConfig config)
	{
		var frames = FrameManager.Instance;
		if (SkillManager.Instance.GetSkillById(config.SkillId) is { } skill)
			Game.ReciveMessage(new UseSkillMsg
			{
				SkillId = skill.SkillID,
				SkillLevel = Math.Clamp(config.SkillLv, 1, skill.MaxLevel),
				PlayerId = (int)DataCenter.Instance.MyId,
				FrameId = frames.FrameId + 1,
			});
		if (config.IsKeepMode)
			return;

		var velocity = ChooseShot();
		After(SkillToShotDelayMs, config, () => Game.ReciveMessage(new SyncShootingCmdMsg
		{
			BallParams = new() { Direction = { velocity.X, velocity.Y, velocity.Z }, Speed = 1 },
			FrameId = frames.FrameId + 1,
		}));
	}

	/// <summary>Returns the initial velocity of an automatic shot at a random target in the goal.</summary>
	Vector3 ChooseShot()
	{
		var gravity = Player.GetShooterConfig<float>("BallGravity");
		var (ballPosition, keeper) = (ball!.GetPosition(), oppPlayer!.GetPosition());
		var keeperDirection = goal!.GetKeeperPos() - ballPosition;
		for (var attempt = 0; attempt < MaxAttempts; attempt++)
		{
			var target = AITool.GenerateGoalInnerPos(0.3f + 0.7f * Chance.Game.NextSingle());
			if (MathF.Abs(target.Y - keeper.Y) < MinKeeperDistance)
				continue;
			target.Z = MathF.Max(target.Z, MinTargetHeight);
			var velocities = AITool.CalcSpeedDirection(target - ballPosition, AutoSpeed, 0, gravity);
			velocities.RemoveAll(velocity => !VirtualClient.IsPlausibleShot(velocity, keeperDirection));
			if (velocities.Count == 0)
				continue;
			MarkTarget(target);
			return CoordinateSysExt.RandomGet(velocities, Chance.Game);
		}
		Log.Warn("Found no target that a realistic shot can hit");
		return Vector3.Normalize(keeperDirection) * AutoSpeed;
	}

	static void MarkTarget(Vector3 target)
	{
		if (shootTargetObj.Live() == null)
			shootTargetObj = Assets.Spawn("GamePlay/TargetMark");
		if (shootTargetObj != null)
			shootTargetObj.Position = CoordinateSysExt.ToEngineVector3(target);
	}
}
