using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>A player in the wall between the ball and the goal.</summary>
public sealed class WallPlayer : BasePlayer
{
	static readonly Vector3 size = new(0.62f, 1.86f, 0.36f);

	/// <summary>How far the head can turn to each side, in radians.</summary>
	const float MaxHeadTurn = 1.4f;

	protected override void OnCreated()
	{
		base.OnCreated();
		var box = Node.GetOrAdd<Collider>();
		(box.Size, box.Center) = (size, new(0, size.Y / 2, 0));
		Node.GetOrAdd<Animator>();
		InitSplitAnimMode();
	}

	/// <summary>Turns the head of a player in the wall towards the ball.</summary>
	public void LookAt(Vector3 ball)
	{
		if (Node.FindChildRecursive("Bip01 Head") is not { } head)
			return;
		var offset = Vector3.Transform(ball - head.Position, Quaternion.Inverse(Node.Rotation));
		head.Rotation = Rotations.Around(Vector3.UnitY,
			Math.Clamp(MathF.Atan2(offset.X, offset.Z), -MaxHeadTurn, MaxHeadTurn) * 180 / MathF.PI) * head.Rotation;
	}
}
