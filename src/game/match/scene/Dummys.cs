using Engine;

namespace ZT4.Client;

/// <summary>Finds the places that the scenes and models mark: where players, ball and cameras stand, hands, boots, heads.</summary>
public sealed partial class Dummys : Singleton<Dummys>
{
	readonly List<Node> searchRoots = [];
	readonly Dictionary<DummyType, Node> cached = [];
	Node? bigFlag;

	/// <summary>Called once the scenes stand in the world.</summary>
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

	/// <summary>They wait in the middle behind the goal until somebody scores.</summary>
	void PrepareFireworks()
	{
		if (GetDummyTransform(DummyType.Dummy_GoalFireWork)?.Children is { Count: > 0 } places && places[places.Count / 2] is { Children.Count: 0 } middle
			&& Assets.Spawn("Effects/GoalFireworks", middle) is { } show)
			show.Active = false;
	}

	public void InitialSearchParent()
	{
		searchRoots.Clear();
		foreach (var scene in Scenes.Loaded)
			searchRoots.AddRange(scene.Tree().Where(n => n.Tag == Tags.NeedSearch && n.ActiveInTree && !searchRoots.Contains(n)));
		GameSceneManager.MarkArt(Scenes.Find(Constants.ArtSceneName));
	}

	/// <summary>Below a parent, or anywhere in the scenes; what was found there is remembered.</summary>
	public Node? GetDummyTransform(DummyType dummyType, Node? parent = null)
	{
		var name = NameOf(dummyType);
		if (parent != null)
			return parent.FindChildRecursive(name);
		if (cached.GetValueOrDefault(dummyType).Live() is { } known)
			return known;
		foreach (var root in searchRoots)
			if (root.Live()?.FindChildRecursive(name) is { } found)
				return cached[dummyType] = found;
		return null;
	}

	static string NameOf(DummyType dummyType) => otherNames.GetValueOrDefault(dummyType) ?? Enum.GetName(dummyType) ?? "";

	/// <summary>The middle of what is drawn there, for things that move with a body.</summary>
	public System.Numerics.Vector3 GetDummyCenterPos(DummyType dummyType, Node? parent)
	{
		var place = GetDummyTransform(dummyType, parent);
		return place?.GetBelow<MeshRenderer>()?.WorldBounds.Center ?? place?.Position ?? parent?.Position ?? default;
	}

	/// <summary>A thing that stands directly in one of the scenes, or in none.</summary>
	public Node? GetRootObject(string name) =>
		Scenes.Loaded.Select(s => s.Child(name)).FirstOrDefault(n => n != null) ?? World.AllRoots.FirstOrDefault(n => n.Name == name);

	/// <summary>The stadium's big flag; null where there is none.</summary>
	public Node? bigFlagObj => bigFlag.Live() ?? (bigFlag = Scenes.Loaded.SelectMany(s => s.Tree()).FirstOrDefault(n => n.Name == "BigFlag" && n.ActiveInTree));
}
