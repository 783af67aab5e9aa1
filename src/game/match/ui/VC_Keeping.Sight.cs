using System.Numerics;
using Engine;

namespace ZT4.Client;

// Keeps the ball visible for the local player. If the keeper's back hides the ball, the keeper becomes transparent until they dive.
partial class VC_Keeping
{
	/// <summary>The opacity of a keeper who hides the ball from the player, from 0 to 1.</summary>
	const float HiddenBallOpacity = 0.5f;

	/// <summary>How long the keeper takes to become transparent, in seconds.</summary>
	const float FadeTime = 0.12f;

	/// <summary>Half the width of the keeper's back, in metres.</summary>
	const float HalfBackWidth = 0.3f;

	/// <summary>How far the keeper's hair or hat can reach to the side, in metres.</summary>
	const float MaxHairWidth = 0.7f;

	/// <summary>
	/// The keeper becomes transparent if they hide the ball from the player and the ball is at least this far away, in metres. A closer ball
	/// is already within reach of the keeper's hands.
	/// </summary>
	const float CatchDistance = 1.2f;

	/// <summary>
	/// How far the keeper's body reaches below the chest, as a multiple of the distance between chest and head. Used to check whether the body
	/// hides the ball from the player.
	/// </summary>
	const float BodyBelowChest = 1.2f;

	/// <summary>
	/// How far the keeper's body reaches above the chest, as a multiple of the distance between chest and head. Used to check whether the body
	/// hides the ball from the player.
	/// </summary>
	const float BodyAboveChest = 0.7f;

	PlayerHeadMaskBallSetting? hair;
	float opacity = 1;

	// Adds a collider to the keeper's hair, which is used to detect whether the hair hides the ball from the player.
	void PlayerHairCollider()
	{
		hair = keeper.Node.GetOrAdd<PlayerHeadMaskBallSetting>();
		hair.SetHairBox();
		opacity = 1;
	}

	void KeepBallVisible()
	{
		var wanted = Game.GameMode == E_GAME_MODE.EGM_GOALKEEPING && FrameManager.Instance.InBattle && keeper.haveOperateChance && IsBallHidden() ? HiddenBallOpacity : 1;
		if (opacity == wanted)
			return;
		var step = (1 - HiddenBallOpacity) * Clock.Delta / FadeTime;
		opacity = wanted < opacity ? MathF.Max(opacity - step, wanted) : MathF.Min(opacity + step, wanted);
		keeper.SetTransparent(opacity);
	}

	bool IsBallHidden()
	{
		if (ball is not { BallResult: BallResult.Unknow } || Dummys.Instance.GetDummyTransform(Dummys.DummyType.Dummy_Bip01Spine1, keeper.Node) is not { } chest)
			return false;
		var (eye, at, back) = (keeperCamera.Node.Position, ball.Node.InterpolatedPosition, chest.InterpolatedPosition);
		if (at.Z > back.Z - CatchDistance)
			return false;
		var sight = Vector3.Lerp(eye, at, (back.Z - eye.Z) / (at.Z - eye.Z));
		var up = (Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyHead, keeper.Node)?.InterpolatedPosition ?? back) - back;
		var beside = DistanceToLine(sight, back - up * BodyBelowChest, back + up * BodyAboveChest);
		// A skill can enlarge the keeper.
		var size = keeper.GetModel()?.Scale.X ?? 1;
		return beside < HalfBackWidth * size || beside < MaxHairWidth * size && IsHiddenByHair(eye, at);
	}

	static float DistanceToLine(Vector3 point, Vector3 from, Vector3 to)
	{
		var way = to - from;
		var share = Math.Clamp(Vector3.Dot(point - from, way) / MathF.Max(way.LengthSquared(), 1e-6f), 0, 1);
		return Vector3.Distance(point, from + way * share);
	}

	static bool IsHiddenByHair(Vector3 eye, Vector3 ball) =>
		RayCast.First(new(eye, Vector3.Normalize(ball - eye)), Vector3.Distance(eye, ball), Layers.TransparentFX) is { } hit && hit.Node.Parent?.Name == "Dummy_hair";
}
