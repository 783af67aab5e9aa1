using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Makes shots less accurate.
partial class Player
{
	/// <summary>
	/// Turns a shot slightly to one side if the swipe was too hard, or if the shooter's aim is unsteady, for example because their reaction
	/// attribute is lower than the stadium requires. Call this only on the shooter's client, before it sends the shot.
	/// </summary>
	public static void AddShotError(SShootingParams shot)
	{
		if (Game.Instance.IsBeginner || ZT4.Client.Ball.GetBall() is not { } ball || Goal.GetGoal() is not { } goal)
			return;
		var minSwingSpeed = GetShooterConfig<float>("Global_BasicSwingSpeed");
		var maxSwingSpeed = GetShooterConfig<float>("Global_ArrowSwingSpeedMax");
		var unsteadiness = Math.Clamp((GetShooterConfig<float>("ArrowSwingSpeed") - minSwingSpeed) / (maxSwingSpeed - minSwingSpeed), 0, 1);
		var metres = (goal.GetPlaneX() - ball.GetPosition().X) / Constants.COORDINATE_SCALE;
		var maxAngle = PVEServer.MistakePenalty * GetShooterConfig<float>("PowerTooHighSkewingAngle") * ball.Overhit * MathF.PI / 180
			+ unsteadiness * GetShooterConfig<float>("BallOffset") / metres;
		if (maxAngle <= 0)
			return;

		var angle = maxAngle * (0.5f + Chance.Game.NextSingle() / 2) * (Chance.Game.Next(2) * 2 - 1);
		var direction = Vector2.Transform(new(shot.Direction[0], shot.Direction[1]), Matrix3x2.CreateRotation(angle));
		(shot.Direction[0], shot.Direction[1]) = (direction.X, direction.Y);
	}
}
