using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>The body of a player: the model, the collision shapes and the position on the pitch.</summary>
public abstract class BasePlayer : QuadColliderEntity
{
	const string ModelTag = "PlayerModel", PelvisName = "Bip01 Pelvis";

	// The capsule around the body, in the coordinates of the pelvis.
	const float BodyRadius = 0.8f, BodyHeight = 2.5f;
	static readonly Vector3 bodyCenter = new(-0.23f, 0, 0);

	readonly Box playerWallBox = new();
	Capsule? boundingVolume;
	Node? pelvis;
	StateMachineManager? stateMachine;

	/// <summary>The entity type, which distinguishes the local player from the opponent.</summary>
	public Etype PlayerType { get; set; }

	public override Etype GetEntityType() => PlayerType;

	public static Ball? Ball => Ball.GetBall();

	public StateMachineManager StateMachine => stateMachine = stateMachine.Live() ?? Node.GetOrAdd<StateMachineManager>();

	protected override void OnStarted() => HideAllColiders();

	/// <summary>
	/// Turns off the collision shapes in the player's model. The ball collides with an invisible copy of the keeper instead.
	/// </summary>
	public void HideAllColiders()
	{
		foreach (var node in Node.Tree())
			if (node.Name.StartsWith("col_", StringComparison.Ordinal) || node.Name.StartsWith("Col_", StringComparison.Ordinal))
				node.Active = false;
	}

	public Node? GetModel() => CoordinateSysExt.GetChild(Node, static n => n.Tag == ModelTag);

	/// <summary>Places and rotates the player's model for the menu or match view that is open.</summary>
	public void ResetModel()
	{
		if (GetModel() is not { } model)
			return;
		model.LocalPosition = Vector3.Zero;
		switch (ViewManager.Instance.CurrentViewID)
		{
			case "Main/MainView" when Dummys.Instance.GetDummyTransform(Dummys.DummyType.ChallengePlayer) is { } place:
				model.Rotation = place.Rotation;
				break;
			case "GameCore/MatchView":
				StandSideBySide();
				break;
			default:
				model.LocalRotation = Quaternion.Identity;
				break;
		}
	}

	// Places both players next to each other, as they are shown before a match.
	static void StandSideBySide()
	{
		if (Dummys.Instance.GetDummyTransform(Dummys.DummyType.Player1Pos) is { } myPlace && Player.GetMyPlayer() is { } me)
		{
			me.SetPosition(myPlace.GetPosition());
			if (me.GetModel() is { } model)
				model.Forward = myPlace.Forward;
		}
		if (Dummys.Instance.GetDummyTransform(Dummys.DummyType.Player2Pos) is { } opponentPlace && Player.GetOppPlayer() is { } opponent)
		{
			opponent.SetPosition(opponentPlace.GetPosition());
			opponent.Node.Forward = opponentPlace.Forward;
		}
	}

	/// <summary>Replaces the player's model.</summary>
	public void ChangeModel(Node newModel, bool needDestroy)
	{
		colliderDirty = true;
		if (needDestroy && GetModel() is { } old && old != newModel)
			old.Destroy();
		newModel.SetParent(Node);
		newModel.Tag = ModelTag;
		animator = null;
		if (stateMachine.Live() is { } machine)
			machine.Initial();
		ResetModel();
		SetAnimationClip(AnimationId.Idle);
		HideAllColiders();
	}

	/// <summary>Returns the position of a named point on the player's body, such as a hand, in world coordinates.</summary>
	public Vector3 GetDummyPos(Dummys.DummyType dummyType) =>
		Dummys.Instance.GetDummyTransform(dummyType, Node)?.Position ?? Node.Position;

	/// <summary>Returns the collision box of a player in a defensive wall, in world coordinates.</summary>
	public Box GetPlayerWallBox()
	{
		if (Node.Get<Collider>() is { } collider)
		{
			playerWallBox.Center = Node.Position + collider.Center;
			playerWallBox.Rotation = Node.Rotation;
			playerWallBox.Extends = collider.Size / 2;
		}
		return playerWallBox;
	}

	/// <summary>Returns a capsule around the player's body, in world coordinates.</summary>
	public Capsule GetBoundingVolume()
	{
		boundingVolume ??= new() { Radius = BodyRadius };
		if ((pelvis = pelvis.Live() ?? Node.FindChildRecursive(PelvisName)) is { } hips)
		{
			boundingVolume.Top = hips.ToWorld(bodyCenter - Vector3.UnitX * (BodyHeight / 2));
			boundingVolume.Bottom = hips.ToWorld(bodyCenter + Vector3.UnitX * (BodyHeight / 2));
		}
		return boundingVolume;
	}

	/// <summary>Moves the player in each logic frame and keeps them above the ground.</summary>
	public override void OnFixedUpdate()
	{
		UpdateEntity();
		if (position.Z < 0)
			SetPosition(position with { Z = 0 });
	}

	/// <summary>The opacity of the player's model, from 0 to 1.</summary>
	public float Opacity => EntityGenerator.Instance.GetOpacity(PlayerType == Etype.MyPlayer);

	/// <param name="transparent">The opacity of the player; 1 is fully opaque</param>
	public void SetTransparent(float transparent) => EntityGenerator.Instance.Transparentize(PlayerType == Etype.MyPlayer, transparent);

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		stateMachine.Live()?.RecevieMessage(message);
	}
}
