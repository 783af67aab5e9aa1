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
		var wanted = FrameManager.Instance.InBattle && ball is { BallResult: BallResult.Unknow } && Hides(player, camera, ball)
			? HiddenBallOpacity
			: 1;
		if (player.Opacity == wanted)
			return;
		var step = (1 - HiddenBallOpacity) * Clock.Delta / FadeTime;
		player.SetTransparent(wanted < player.Opacity ? MathF.Max(player.Opacity - step, wanted) : MathF.Min(player.Opacity + step, wanted));
	}

	static bool Hides(Player player, Camera camera, Ball ball)
	{
		if (Dummys.Instance.GetDummyTransform(Dummys.DummyType.Dummy_Bip01Spine1, player.Node) is not { } chest)
			return false;
		var (eye, at, back) = (camera.Node.Position, ball.Node.InterpolatedPosition, chest.InterpolatedPosition);
		var share = (back.Z - eye.Z) / (at.Z - eye.Z);
		if (share is <= 0 or >= 1 || MathF.Abs(at.Z - back.Z) < MinDistance)
			return false;
		var sight = Vector3.Lerp(eye, at, share);
		var up = (Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyHead, player.Node)?.InterpolatedPosition ?? back) - back;
		var beside = DistanceToLine(sight, back - up * BodyBelowChest, back + up * BodyAboveChest);
		// A skill can enlarge the player.
		var size = player.GetModel()?.Scale.X ?? 1;
		return beside < HalfBackWidth * size || beside < MaxHairWidth * size && IsHiddenByHair(eye, at);
	}

	static float DistanceToLine(Vector3 point, Vector3 from, Vector3 to)
	{
		var offset = to - from;
		var share = Math.Clamp(Vector3.Dot(point - from, offset) / MathF.Max(offset.LengthSquared(), 1e-6f), 0, 1);
		return Vector3.Distance(point, from + offset * share);
	}

	static bool IsHiddenByHair(Vector3 eye, Vector3 ball) =>
		RayCast.First(new(eye, Vector3.Normalize(ball - eye)), Vector3.Distance(eye, ball), Layers.TransparentFX) is { } hit
			&& hit.Node.Parent?.Name == "Dummy_hair";
}
