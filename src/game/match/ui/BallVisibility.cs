using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Keeps the ball visible for the local player, whose own character becomes transparent while it hides the ball.</summary>
sealed class BallVisibility
{
	/// <summary>Half the width of the character's back, in metres.</summary>
	const float HalfBackWidth = 0.3f;

	/// <summary>How far the character's hair or hat can reach to the side, in metres.</summary>
	const float MaxHairWidth = 0.7f;

	/// <summary>How far the character's body reaches below the chest, as a multiple of the distance between chest and head.</summary>
	const float BodyBelowChest = 1.2f;

	/// <summary>How far the character's body reaches above the chest, as a multiple of the distance between chest and head.</summary>
	const float BodyAboveChest = 0.7f;

	/// <summary>
	/// How far the ball must be from the character's chest before they become transparent, in metres. This keeps shooters solid during the
	/// kick, and keepers while they catch the ball.
	/// </summary>
	const float MinDistance = 1.2f;

	/// <summary>The opacity of a character who hides the ball, from 0 to 1.</summary>
	public required float HiddenBallOpacity { get; init; }

	/// <summary>How long the character takes to become transparent, in seconds.</summary>
	public required float FadeTime { get; init; }

	/// <summary>Updates the character's opacity. Call this once per rendered frame.</summary>
	/// <param name="ball">The ball to keep visible, or null if the character should be opaque</param>
	public void Update(Player player, Camera camera, Ball? ball)
	{
		var targetOpacity = FrameManager.Instance.InBattle && ball is { BallResult: BallResult.Unknow } && HidesBall(player, camera, ball)
			? HiddenBallOpacity
			: 1;
		if (player.Opacity == targetOpacity)
			return;
		var step = (1 - HiddenBallOpacity) * Clock.Delta / FadeTime;
		player.SetTransparent(targetOpacity < player.Opacity
			? MathF.Max(player.Opacity - step, targetOpacity)
			: MathF.Min(player.Opacity + step, targetOpacity));
	}

	static bool HidesBall(Player player, Camera camera, Ball ball)
	{
		if (Dummys.Instance.GetDummyTransform(Dummys.DummyType.Dummy_Bip01Spine1, player.Node) is not { } chest)
			return false;
		Vector3 cameraPosition = camera.Node.Position, ballPosition = ball.Node.InterpolatedPosition;
		var chestPosition = chest.InterpolatedPosition;
		var depthShare = (chestPosition.Z - cameraPosition.Z) / (ballPosition.Z - cameraPosition.Z);
		if (depthShare is <= 0 or >= 1 || MathF.Abs(ballPosition.Z - chestPosition.Z) < MinDistance)
			return false;
		var sightPoint = Vector3.Lerp(cameraPosition, ballPosition, depthShare);
		var head = Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyHead, player.Node);
		var towardsHead = (head?.InterpolatedPosition ?? chestPosition) - chestPosition;
		var distance = DistanceToLine(sightPoint,
			chestPosition - towardsHead * BodyBelowChest, chestPosition + towardsHead * BodyAboveChest);
		// A skill can enlarge the player.
		var scale = player.GetModel()?.Scale.X ?? 1;
		return distance < HalfBackWidth * scale || distance < MaxHairWidth * scale && IsHiddenByHair(cameraPosition, ballPosition);
	}

	static float DistanceToLine(Vector3 point, Vector3 from, Vector3 to)
	{
		var offset = to - from;
		var share = Math.Clamp(Vector3.Dot(point - from, offset) / MathF.Max(offset.LengthSquared(), 1e-6f), 0, 1);
		return Vector3.Distance(point, from + offset * share);
	}

	static bool IsHiddenByHair(Vector3 cameraPosition, Vector3 ballPosition) =>
		RayCast.First(new(cameraPosition, Vector3.Normalize(ballPosition - cameraPosition)),
			Vector3.Distance(cameraPosition, ballPosition), Layers.TransparentFX) is { } hit
			&& hit.Node.Parent?.Name == "Dummy_hair";
}
