using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The goal. Its mouth is measured from the net as it is drawn; skills make it grow and shrink, and career levels put other
/// things in its place.
/// </summary>
public sealed partial class Goal : Entity
{
	const string OriginName = "Origin", BoundsName = "GoalBounds";
	const float ScaleTime = 0.2f;

	static readonly Colour PreviousFrameColour = new(0.79f, 0.66f, 1, 0.4f);

	/// <summary>Game units.</summary>
	public float GoalDepth { get; } = 250;
	public float GoalHeight { get; } = 280;

	Vector3? minEdge, maxEdge;
	Node? goalBounds, previousFrame;
	Box? box;

	public static Goal? GetGoal() => EntityManager.Instance.GetEntity(Etype.Goal) as Goal;

	public override Etype GetEntityType() => Etype.Goal;

	protected override void OnStarted() => Net?.GetOrAdd<GoalNet>();

	// Where it stands

	/// <summary>The mouth's plane, its side of smaller y, the floor.</summary>
	public Vector3 MinEdge => minEdge ??= Edge(NetBounds.Min);

	/// <summary>The back of the net, the mouth's side of larger y, the bar.</summary>
	public Vector3 MaxEdge => maxEdge ??= Edge(NetBounds.Max);

	// Game y runs against the scene's x; without the sign the smaller corner would stand on the wrong side.
	static Vector3 Edge(Vector3 corner) => CoordinateSysExt.ToMyVector3(corner with { X = -corner.X });

	Bounds NetBounds => Net?.Get<GoalNet>()?.RestBounds ?? Net?.GetBelow<MeshRenderer>()?.WorldBounds ?? default;

	public float GetPlaneX() => MinEdge.X;

	public float Width => MathF.Abs(MaxEdge.Y) * 2;

	/// <summary>How a career level has turned it.</summary>
	[NoCopy]
	public Quaternion LevelRotation { get; private set; } = Quaternion.Identity;

	public bool IsRotated => LevelRotation != Quaternion.Identity;

	/// <summary>Where a part of it would be in the scene if it stood straight.</summary>
	public Bounds BoundsWithoutRotation(MeshRenderer part) => !IsRotated ? part.WorldBounds
		: part.Mesh!.Bounds.In(part.Node.Matrix * Matrix4x4.CreateTranslation(-Node.Position) * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(LevelRotation)) * Matrix4x4.CreateTranslation(Node.Position));

	/// <summary>Turns it, and all that the ball can meet there, about its own middle.</summary>
	public void Rotate(float degrees)
	{
		// The mouth keeps the measures of a goal that stands straight, whoever asks for them first.
		_ = (MinEdge, MaxEdge);
		LevelRotation = Rotations.Around(Vector3.UnitY, degrees);
		SetRotation(LevelRotation);
		if (DummyGoalNet is { Children: [var net, ..] })
			net.LocalRotation = LevelRotation;
		RefreshCollider();
		box = null;
	}

	/// <summary>The net has changed: measure it again.</summary>
	public void RefreshNet() => minEdge = maxEdge = null;

	public Vector3 GetKeeperPos() => Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGK)?.GetPosition() ?? Vector3.Zero;

	/// <summary>A random point on the posts or the bar.</summary>
	public Vector3 GetRandPosOnPole()
	{
		Vector3 min = MinEdge, max = MaxEdge;
		var along = Chance.Game.NextSingle();
		return Chance.Game.Next(1, 4) switch
		{
			1 => new(min.X, min.Y + (max.Y - min.Y) * along, max.Z),
			2 => new(min.X, max.Y, min.Z + (max.Z - min.Z) * along),
			_ => new(min.X, min.Y, min.Z + (max.Z - min.Z) * along),
		};
	}

	// The space behind the line

	Node? BoundsNode => pveGoalLogicRoot?.FindChildRecursive(BoundsName) ?? (goalBounds = goalBounds.Live() ?? Node.FindChildRecursive($"{OriginName}/{BoundsName}"));

	/// <summary>Scene space, as if it stood straight.</summary>
	public Bounds GoalBounds => BoundsNode?.Get<MeshRenderer>() is { } space ? BoundsWithoutRotation(space) : default;

	/// <summary>Scene space.</summary>
	public Box GetCollideBox() => box ??= BoxOf(BoundsNode);

	static Box BoxOf(Node? node) => node == null ? new() : new()
	{
		Center = node.Position,
		Rotation = node.Rotation,
		Extends = (node.Get<MeshRenderer>()?.Mesh?.Bounds ?? default).Size * node.Scale / 2,
	};

	/// <summary>Nearest to the kick spots.</summary>
	public Vector3 GetStartPoint() => Outermost(new(1000), static (p, best) => p.Z < best.Z);

	/// <summary>Furthest behind the line.</summary>
	public Vector3 GetEndPoint() => Outermost(Vector3.Zero, static (p, best) => p.Z > best.Z);

	public Vector3 GetLeftPoint() => Outermost(new(1000), static (p, best) => p.X < best.X);

	public Vector3 GetRightPoint() => Outermost(Vector3.Zero, static (p, best) => p.X > best.X);

	Vector3 Outermost(Vector3 best, Func<Vector3, Vector3, bool> further)
	{
		if (BoundsNode is { } node && node.Get<MeshRenderer>()?.Mesh is { } mesh)
			foreach (var part in mesh.Parts)
				foreach (var corner in part.Positions)
					if (node.ToWorld(corner) is var at && further(at, best))
						best = at;
		return best;
	}

	// The net

	public Node? DummyGoalNet => Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyGoalNet);

	public Node? Net => Dummys.Instance.GetDummyTransform(Dummys.DummyType.DummyNet);

	/// <summary>The frame's upper edge behind. The keeper, who stands before it, would see it across the shooter's face.</summary>
	Node? BackBar => Net?.Parent?.Child("GoalBackBar");

	public Node? RewardArea => Node.FindChildRecursive("DummyGoalAwardRegion");

	[NoCopy]
	public override Vector3 Scale
	{
		get => base.Scale;
		set
		{
			base.Scale = value;
			box = null;
			RefreshNetCloth();
		}
	}

	/// <summary>What is shown on the target areas grows with the goal. An area's own scale is its size, and stays.</summary>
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

	/// <summary>What is left of the net for whoever looks through it from behind.</summary>
	public const float TransparentNetAlpha = 0.45f;

	public void SetTransparent(float alpha)
	{
		if (Net is { } net)
			foreach (var renderer in net.AllBelow<MeshRenderer>())
				renderer.Colour = renderer.Colour.Fade(alpha);
	}

	public void ShowNetBack() => BackBar.SetShown(true);

	/// <summary>Only the bar that holds it; the net itself always stays.</summary>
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
				ShowPreviousFrame(false);
				if (DummyGoalNet is { } net)
				{
					// It may still be growing back from the last round.
					Tween.KillAll(net);
					net.LocalScale = Node.Scale;
					RefreshNet();
				}
				break;
		}
	}

	// The goal counts as larger at once; what is drawn follows.
	void Resize(Vector3 from, Vector3 to)
	{
		Scale = to;
		RefreshNet();
		if (DummyGoalNet is not { } net)
			return;
		// Measured as it will hang: on its way there it has another size in each frame.
		net.LocalScale = to;
		_ = (MinEdge, MaxEdge);
		net.LocalScale = from;
		ShowPreviousFrame(to.X < from.X);
		// A replay ends the skill and begins it anew in one moment, and the second time it must find the whole goal.
		if (FrameManager.Instance.FastPlay)
			net.LocalScale = to;
		else
			Tween.Scale(net, to, ScaleTime).OnDone(RefreshNetCloth);
	}

	/// <summary>A shadow of the posts that have moved in tells both players why a ball beside them is out.</summary>
	void ShowPreviousFrame(bool shrinks)
	{
		previousFrame.Live()?.Destroy();
		previousFrame = null;
		if (!shrinks || VisibleOrigin?.Child("GoalFrame") is not { Parent: { } origin } frame)
			return;
		previousFrame = frame.Copy(origin);
		previousFrame.SetParent(DummyGoalNet!.Parent);
		foreach (var renderer in previousFrame.AllBelow<MeshRenderer>())
			(renderer.Colour, renderer.Glow) = (PreviousFrameColour, 1);
	}
}
