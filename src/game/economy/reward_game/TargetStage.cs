/*
 * Builds the target game's scene under one root node and animates it. The constructor places the
 * board, ball and camera relative to the goal's position on the ground, and remembers where the
 * ball and discs rest. Shoot and Spin are coroutines that start from those resting values, while
 * GetScreenCircle projects a disc into screen pixels. Targets are indexed from 0, although the
 * board's nodes are numbered from 1. If the board or a disc is missing, the methods for that
 * target do nothing. Close destroys the root, so the stage can't be used afterwards.
 */
using System.Collections;
using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>The 3D scene of the target game.</summary>
sealed class TargetStage
{
	public const int TargetCount = 6;

	/// <summary>Distances from the goal line, in metres.</summary>
	const float BoardDistance = 0.9f, BallDistance = 4.6f, CameraDistance = 9.1f;

	const float CameraHeight = 1.7f, LookHeight = 1.05f, BallRadius = 0.11f;

	/// <summary>How long the ball flies to a target, in seconds.</summary>
	const float FlightTime = 0.55f;

	/// <summary>The height of the ball's arc, in metres.</summary>
	const float FlightArc = 0.9f;

	const int FireworkCount = 3;

	const float FireworkInterval = 0.35f, FireworkOffset = 4.6f, FireworkHeight = 1.6f;

	readonly Node root;
	readonly Camera camera;
	readonly Node? ball;
	readonly Vector3 ballSpot;
	readonly Node?[] discs;
	readonly Quaternion[] discRotations;

	public TargetStage()
	{
		var goal = Goal.GetGoal()?.Node.Position ?? default;
		var goalCentre = goal with { Y = 0 };
		root = Node.Create("TargetStage");
		root.Position = goalCentre;
		var board = Assets.Spawn("UIPrefab/bazi_bg", root);
		if (board != null)
			board.Position = goalCentre - Vector3.UnitZ * BoardDistance;
		discs = [.. Enumerable.Range(1, TargetCount).Select(i => board?.FindChildRecursive("bazi" + i))];
		discRotations = [.. discs.Select(d => d?.LocalRotation ?? Quaternion.Identity)];
		ball = Assets.Spawn("GamePlay/GoldBall", root);
		// Raised by its radius, so that the ball touches the ground at height 0 instead of sinking
		// in halfway.
		ballSpot = goalCentre + new Vector3(0, BallRadius, -BallDistance);
		ResetBall();

		var cameraNode = Node.Create("TargetCamera", root);
		cameraNode.Tag = Tags.ThreeDSsceneCamera;
		cameraNode.Position = goalCentre + new Vector3(0, CameraHeight, -CameraDistance);
		cameraNode.LookAt(goalCentre + new Vector3(0, LookHeight, 0));
		camera = cameraNode.Add<Camera>();
	}

	/// <summary>Returns the centre and the radius of a target in screen pixels.</summary>
	public (Vector2 Centre, float Radius) GetScreenCircle(int target)
	{
		if (discs[target] is not { } disc)
			return default;
		// Projects the disc's centre and a point 0.4 to its side, so the radius follows the
		// perspective. MathF.Abs keeps it positive whichever way the world's X axis runs on the
		// screen.
		Vector3 centre = camera.WorldToScreen(disc.Position), edge = camera.WorldToScreen(disc.Position + Vector3.UnitX * 0.4f);
		return (new(centre.X, centre.Y), MathF.Abs(edge.X - centre.X));
	}

	void ResetBall()
	{
		if (ball != null)
			(ball.Position, ball.Active) = (ballSpot, true);
	}

	/// <summary>Shoots the golden ball at a target, which spins when it's hit.</summary>
	public IEnumerator Shoot(int target)
	{
		if (discs[target] is not { } disc)
			yield break;
		ResetBall();
		SoundsManger.Instance.Play(SoundID.kick_ball);
		// The tween also runs without a ball, so the sounds and the spin keep their timing.
		yield return Wait(Tween.Run(FlightTime, t =>
		{
			if (ball == null)
				return;
			// The factor 4t(1 - t) is 0 at both ends and 1 at t = 0.5, so the ball is 0.9 above
			// the straight line halfway and still ends exactly on the disc.
			ball.Position = Vector3.Lerp(ballSpot, disc.Position, t) + Vector3.UnitY * (FlightArc * 4 * t * (1 - t));
			ball.LocalRotation = Rotations.FromEuler(900 * t, 0, 0);
		}, root).With(Ease.Linear));
		if (ball != null)
			ball.Active = false;
		SoundsManger.Instance.Play(SoundID.Match_Over);
		SpectatorManager.Instance.SetGoal();
		SoundsManger.Instance.Play(SoundID.Success1);
		Celebrate();
		yield return Spin(target, 1.5f, 1);
		ResetBall();
	}

	void Celebrate()
	{
		// Starts a pair of fireworks after 0, 0.35 and 0.7 seconds. The stage may be closed in
		// between, so each callback checks the root before it reads its position.
		for (var i = 0; i < FireworkCount; i++)
			Timer.Register(i * FireworkInterval, () =>
			{
				foreach (var side in (ReadOnlySpan<int>)[-1, 1])
					if (root.Live() != null)
						Effects.Instance.Play(EffectID.Fireworks, root.Position + new Vector3(side * FireworkOffset, FireworkHeight, 0));
			});
	}

	/// <summary>Spins a target around its vertical axis.</summary>
	public IEnumerator Spin(int target, float turns, float seconds)
	{
		if (discs[target] is not { } disc)
			yield break;
		yield return Wait(Tween.Run(seconds, Turn, disc).With(Ease.Linear));

		// Turns from the stored rotation, not the current one, so repeated spins don't add up.
		// With 1.5 turns, the disc ends half a turn from its resting rotation.
		void Turn(float t) => disc.LocalRotation = discRotations[target] * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, turns * MathF.Tau * t);
	}

	static IEnumerator Wait(Tween tween)
	{
		while (!tween.Over)
			yield return null;
	}

	public void Close() => root.Destroy();
}
