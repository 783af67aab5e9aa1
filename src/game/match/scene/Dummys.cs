using Engine;

namespace ZT4.Client;

/// <summary>
/// Finds anchors in scenes and models. An anchor marks a position, for example of a player, the ball, a camera or a hand.
/// </summary>
public sealed partial class Dummys : Singleton<Dummys>
{
	readonly List<Node> searchRoots = [];
	readonly Dictionary<DummyType, Node> cached = [];
	Node? bigFlag;

	/// <summary>Finds the scene nodes that contain anchors (named positions). Call this after the scenes are loaded.</summary>
	public void Initial()
	{
		InitialSearchParent();
		for (var spot = 0; spot < 5; spot++)
			foreach (var first in new[] { DummyType.DummyBall1, DummyType.DummyShoot1, DummyType.DummyShootCamera1 })
				GetDummyTransform(first + spot * 4);
		PrepareFireworks();
		GetDummyTransform(DummyType.DummyKeeperCamera);
		GetDummyTransform(DummyType.DummyGK);
	}

	/// <summary>Creates the goal fireworks in advance and hides them until the local player scores.</summary>
	void PrepareFireworks()
	{
		if (GetDummyTransform(DummyType.Dummy_GoalFireWork)?.Children is { Count: > 0 } groups
			&& groups[groups.Count / 2] is { Children.Count: 0 } middle
			&& Assets.Spawn("Effects/GoalFireworks", middle) is { } fireworks)
			fireworks.Active = false;
	}

	public void InitialSearchParent()
	{
		searchRoots.Clear();
		foreach (var scene in Scenes.Loaded)
			searchRoots.AddRange(scene.Tree().Where(n => n.Tag == Tags.NeedSearch && n.ActiveInTree && !searchRoots.Contains(n)));
		GameSceneManager.TagArtNodes(Scenes.Find(Constants.ArtSceneName));
	}

	/// <summary>
	/// Finds an anchor: a named position, for example of the ball or a camera. Searches below the parent node or, without a parent, in all
	/// loaded scenes. Returns null if the anchor doesn't exist.
	/// </summary>
	public Node? GetDummyTransform(DummyType dummyType, Node? parent = null)
	{
		var name = NameOf(dummyType);
		if (parent != null)
			return parent.FindChildRecursive(name);
		if (cached.GetValueOrDefault(dummyType).Live() is { } existing)
			return existing;
		foreach (var root in searchRoots)
			if (root.Live()?.FindChildRecursive(name) is { } found)
				return cached[dummyType] = found;
		return null;
	}

	static string NameOf(DummyType dummyType) => otherNames.GetValueOrDefault(dummyType) ?? Enum.GetName(dummyType) ?? "";

	/// <summary>
	/// Returns the centre of the model that is attached to an anchor, such as the boot on a player's foot, in world coordinates. If there is
	/// no model, returns the position of the anchor.
	/// </summary>
	public System.Numerics.Vector3 GetDummyCenterPos(DummyType dummyType, Node? parent)
	{
		var anchor = GetDummyTransform(dummyType, parent);
		return anchor?.GetBelow<MeshRenderer>()?.WorldBounds.Center ?? anchor?.Position ?? parent?.Position ?? default;
	}

	/// <summary>Finds a top-level object of the loaded scenes by its name. Returns null if there is none.</summary>
	public Node? GetRootObject(string name) =>
		Scenes.Loaded.Select(s => s.Child(name)).FirstOrDefault(n => n != null) ?? World.AllRoots.FirstOrDefault(n => n.Name == name);

	/// <summary>The stadium's big flag, or null if there is none.</summary>
	public Node? bigFlagObj =>
		bigFlag.Live() ?? (bigFlag = Scenes.Loaded.SelectMany(s => s.Tree()).FirstOrDefault(n => n.Name == "BigFlag" && n.ActiveInTree));
}
