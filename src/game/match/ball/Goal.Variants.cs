using System.Numerics;
using Engine;

namespace ZT4.Client;

// Objects that replace the goal in some career levels, such as a bin. Each has a visible model and a separate one for collisions.
partial class Goal
{
	const string BoundsLayer = "GoalCollision", InactiveBoundsLayer = "Default";

	Node? pveGoalModelRoot, pveGoalLogicRoot, originGoalRoot;

	public bool HasNet => pveGoalLogicRoot == null;

	/// <summary>Whether the normal goal is on the pitch. Some career levels replace or remove it.</summary>
	public bool IsStandardGoal => HasNet && (Game.Instance.GameType != GAME_TYPE.GAME_PVE || PVEServer.Instance.NeedGoal);

	/// <summary>
	/// The node that marks the goal line of an object that replaces the goal in a career level. Null if the object has no such node.
	/// </summary>
	public Node? VertGoalLine { get; private set; }

	Node? StandardGoalModel => DummyGoalNet is { Children: [var first, ..] } ? first.FindChildRecursive(OriginName) : null;

	/// <param name="model">The name of the goal variant in the level's settings, for example "trash_gate_blue"</param>
	public void PveInit(string model)
	{
		PveClean();
		var name = "GamePlay/Pve/Gate/PVE_" + string.Concat(model.Split('_', StringSplitOptions.RemoveEmptyEntries)
			.Select(p => char.ToUpperInvariant(p[0]) + p[1..]));
		if (DummyGoalNet is not { Children: [var visibleParent, ..] }
			|| Assets.Spawn(name + "1") is not { } visibleModel || Assets.Spawn(name + "2") is not { } collisionModel)
			return;

		pveGoalModelRoot = Attach(visibleModel, visibleParent);
		if (StandardGoalModel is { } standardGoal)
			standardGoal.Active = false;

		originGoalRoot = Node.FindChildRecursive(OriginName);
		originGoalRoot?.SetParent(Node.Parent);
		if (originGoalRoot?.FindChildRecursive(BoundsName) is { } bounds)
			bounds.Layer = InactiveBoundsLayer;

		pveGoalLogicRoot = Attach(collisionModel, Node);
		VertGoalLine = pveGoalLogicRoot.FindChildRecursive("VertGoalLine");
		RefreshCollider();
		collideBox = BoxOf(BoundsNode);
	}

	static Node Attach(Node node, Node parent)
	{
		var offset = node.Position;
		node.SetParent(parent);
		node.LocalPosition = offset;
		node.LocalRotation = Quaternion.Identity;
		return node;
	}

	public void PveClean()
	{
		if (pveGoalLogicRoot == null)
			return;

		pveGoalModelRoot?.Destroy();
		if (StandardGoalModel is { } standardGoal)
			standardGoal.Active = true;
		pveGoalLogicRoot.Destroy();
		pveGoalLogicRoot = pveGoalModelRoot = VertGoalLine = null;
		originGoalRoot?.SetParent(Node);
		RefreshCollider();
		goalBounds = originGoalRoot?.FindChildRecursive(BoundsName);
		if (goalBounds != null)
			goalBounds.Layer = BoundsLayer;
		collideBox = BoxOf(goalBounds);
	}
}
