using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The goal, whose size and position can change because of skills and career levels.</summary>
public sealed partial class Goal : Entity
{
	const string OriginName = "Origin", BoundsName = "GoalBounds";
	const float ScaleTime = 0.2f;

	static readonly Colour PreviousGoalFrameColour = new(0.79f, 0.66f, 1, 0.4f);

	/// <summary>The depth of the goal, in centimetres.</summary>
	public float GoalDepth { get; } = 250;
	public float GoalHeight { get; } = 280;

	Vector3? minEdge, maxEdge;
	Node? goalBounds, previousGoalFrame;
	Box? collideBox;

	public static Goal? GetGoal() => EntityManager.Instance.GetEntity(Etype.Goal) as Goal;

	public override Etype GetEntityType() => Etype.Goal;

	protected override void OnStarted() => Net?.GetOrAdd<GoalNet>();

	// Position and size

	/// <summary>The lower right corner at the front of the goal, as seen by the shooter, in pitch coordinates.</summary>
	public Vector3 MinEdge => minEdge ??= Edge(NetBounds.Min);

	/// <summary>The upper left corner at the back of the goal, as seen by the shooter, in pitch coordinates.</summary>
	public Vector3 MaxEdge => maxEdge ??= Edge(NetBounds.Max);

	// The Y axis of the pitch points in the opposite direction to the X axis of the scene. Negate X before the conversion, so that MinEdge
	// contains the smaller Y value and MaxEdge the larger one.
	static Vector3 Edge(Vector3 corner) => CoordinateSysExt.ToMyVector3(corner with { X = -corner.X });

	Bounds NetBounds => Net?.Get<GoalNet>()?.RestBounds ?? Net?.GetBelow<MeshRenderer>()?.WorldBounds ?? default;

	public float GetPlaneX() => MinEdge.X;

	public float Width => MathF.Abs(MaxEdge.Y) * 2;

	/// <summary>How a career level has rotated the goal.</summary>
	[NoCopy]
	public Quaternion LevelRotation { get; private set; } = Quaternion.Identity;

	public bool IsRotated => LevelRotation != Quaternion.Identity;

	/// <summary>Returns the bounds that a part of the goal would have in the scene if the goal weren't rotated.</summary>
	public Bounds BoundsWithoutRotation(MeshRenderer part)
	{
		if (!IsRotated)
			return part.WorldBounds;
		var fromGoal = part.Node.Matrix * Matrix4x4.CreateTranslation(-Node.Position);
		var unrotated = fromGoal * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(LevelRotation));
		return part.Mesh!.Bounds.Transform(unrotated * Matrix4x4.CreateTranslation(Node.Position));
	}

	/// <summary>Rotates the goal and its collision shapes around the centre of the goal line.</summary>
	public void Rotate(float degrees)
	{
		// Measure the goal before it rotates, because its size must not depend on the rotation.
		_ = (MinEdge, MaxEdge);
		LevelRotation = Rotations.Around(Vector3.UnitY, degrees);
		SetRotation(LevelRotation);
		if (DummyGoalNet is { Children: [var net, ..] })
			net.LocalRotation = LevelRotation;
		RefreshCollider();
		collideBox = null;
	}

	/// <summary>Measures the goal again after the net has changed.</summary>
	public void RefreshNet() => minEdge = maxEdge = null;

	public Vector3 GetKeeperPos() => Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGK)?.GetPosition() ?? Vector3.Zero;

	/// <summary>Returns a random point on the posts or the bar.</summary>
	public Vector3 GetRandPosOnPole()
	{
		Vector3 min = MinEdge, max = MaxEdge;
		var randomShare = Chance.Game.NextSingle();
		return Chance.Game.Next(1, 4) switch
		{
			1 => new(min.X, min.Y + (max.Y - min.Y) * randomShare, max.Z),
			2 => new(min.X, max.Y, min.Z + (max.Z - min.Z) * randomShare),
			_ => new(min.X, min.Y, min.Z + (max.Z - min.Z) * randomShare),
		};
	}

	// The space behind the goal line

	Node? BoundsNode =>
		pveGoalLogicRoot?.FindChildRecursive(BoundsName) ?? (goalBounds = goalBounds.Live() ?? Node.FindChildRecursive($"{OriginName}/{BoundsName}"));

	/// <summary>The bounding box of the goal's interior, in world coordinates. Doesn't change when a career level rotates the goal.</summary>
	public Bounds GoalBounds => BoundsNode?.Get<MeshRenderer>() is { } renderer ? BoundsWithoutRotation(renderer) : default;

	/// <summary>Returns the collision box of the goal's interior, in world coordinates. It rotates with the goal.</summary>
	public Box GetCollideBox() => collideBox ??= BoxOf(BoundsNode);

	static Box BoxOf(Node? node) => node == null ? new() : new()
	{
		Center = node.Position,
		Rotation = node.Rotation,
		Extends = (node.Get<MeshRenderer>()?.Mesh?.Bounds ?? default).Size * node.Scale / 2,
	};

	/// <summary>Returns the corner of the goal that is furthest forward, towards the shooter, in world coordinates.</summary>
	public Vector3 GetStartPoint() => Outermost(new(1000), static (p, best) => p.Z < best.Z);

	/// <summary>Returns the corner of the goal that is furthest back, away from the shooter, in world coordinates.</summary>
	public Vector3 GetEndPoint() => Outermost(Vector3.Zero, static (p, best) => p.Z > best.Z);

	public Vector3 GetLeftPoint() => Outermost(new(1000), static (p, best) => p.X < best.X);

	public Vector3 GetRightPoint() => Outermost(Vector3.Zero, static (p, best) => p.X > best.X);

	Vector3 Outermost(Vector3 best, Func<Vector3, Vector3, bool> isFurther)
	{
		if (BoundsNode is { } node && node.Get<MeshRenderer>()?.Mesh is { } mesh)
			foreach (var part in mesh.Parts)
				foreach (var corner in part.Positions)
					if (node.ToWorld(corner) is var worldCorner && isFurther(worldCorner, best))
						best = worldCorner;
		return best;
	}

	// The net

	public Node? DummyGoalNet => Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGoalNet);

	public Node? Net => Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyNet);

	/// <summary>
	/// The rear upper bar of the goal. It is hidden while the player is the keeper, because it would cover the shooter's face.
	/// </summary>
	Node? BackBar => Net?.Parent?.Child("GoalBackBar");

	public Node? RewardArea => Node.FindChildRecursive("DummyGoalAwardRegion");

	[NoCopy]
	public override Vector3 Scale
	{
		get => base.Scale;
		set
		{
			base.Scale = value;
			collideBox = null;
			RefreshNetCloth();
		}
	}

	/// <summary>
	/// Scales the marks of the target areas in the goal, so that they match the size of the goal. The collision shapes of the target areas
	/// aren't changed.
	/// </summary>
	public void RefreshNetCloth()
	{
		if (RewardArea is { } area)
			foreach (var child in area.Children)
				if (child.Get<Collider>() == null)
					child.LocalScale = Node.LocalScale;
	}

	public void SetGoalNetParentScale(Vector3 scale)
	{
		if (Node.Parent is { } parent)
			parent.LocalScale = scale;
	}

	/// <summary>The opacity of the net when the camera looks through it from behind.</summary>
	public const float TransparentNetAlpha = 0.45f;

	public void SetTransparent(float alpha)
	{
		if (Net is { } net)
			foreach (var renderer in net.AllBelow<MeshRenderer>())
				renderer.Colour = renderer.Colour.WithAlpha(alpha);
	}

	public void ShowNetBack() => BackBar.SetShown(true);

	/// <summary>Hides the rear upper bar of the goal.</summary>
	public void HideNetBack() => BackBar.SetShown(false);

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		switch (message.OpCode())
		{
			case OPCODE_GAME.MsgPlayRoundAnimation:
				ShowNetBack();
				break;
			case OPCODE_GAME.MsgConnectShutdown:
				Scale = Vector3.One;
				break;
			case OPCODE_GAME.MsgHaveModelPropetyChanged when message is ClientInnerMsg change && change.Get<string>("name") == "dummygoalnet":
				Resize(change.Get<Vector3>("preScale"), change.Get<Vector3>("nowScale"));
				break;
			case OPCODE_GAME.OpStartShooting or OPCODE_GAME.OpStartGoalkeeping:
				if (message.OpCode() == OPCODE_GAME.OpStartShooting)
					ShowNetBack();
				else
					HideNetBack();
				Scale = Vector3.One;
				ShowPreviousGoalFrame(false);
				if (DummyGoalNet is { } net)
				{
					// Stop the last animation first, because the net may still be returning to its normal size.
					Tween.KillAll(net);
					net.LocalScale = Node.Scale;
					RefreshNet();
				}
				break;
		}
	}

	// Changes the size of the goal. The new size immediately decides which shots are goals. The visible net follows with an animation.
	void Resize(Vector3 from, Vector3 to)
	{
		Scale = to;
		RefreshNet();
		if (DummyGoalNet is not { } net)
			return;
		// Measure the goal at its final size, before the animation changes it in every frame.
		net.LocalScale = to;
		_ = (MinEdge, MaxEdge);
		net.LocalScale = from;
		ShowPreviousGoalFrame(to.X < from.X);
		// While a replay is fast-forwarded, change the size of the net immediately, without an animation.
		if (FrameManager.Instance.FastPlay)
			net.LocalScale = to;
		else
			Tween.Scale(net, to, ScaleTime).OnDone(RefreshNetCloth);
	}

	/// <summary>If the goal shrinks, shows a transparent copy of the old posts, so that players see why a ball was out.</summary>
	void ShowPreviousGoalFrame(bool shrinks)
	{
		previousGoalFrame.Live()?.Destroy();
		previousGoalFrame = null;
		if (!shrinks || StandardGoalModel?.Child("GoalFrame") is not { Parent: { } origin } frame)
			return;
		previousGoalFrame = frame.Copy(origin);
		previousGoalFrame.SetParent(DummyGoalNet!.Parent);
		foreach (var renderer in previousGoalFrame.AllBelow<MeshRenderer>())
			(renderer.Colour, renderer.Glow) = (PreviousGoalFrameColour, 1);
	}
}
