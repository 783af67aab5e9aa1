using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// Finds objects in the match by the names that the content tables use, such as "ball" or "MyPlayer.DummyHead".
partial class Dummys
{
	/// <summary>
	/// Finds an object or an anchor by name: "ball", "goal", "myplayer", "oppplayer", an anchor such as "DummyHead" or "MyPlayer.DummyHead",
	/// or an entity type. Returns null if the name is unknown.
	/// </summary>
	public Node? GetDummyByStr(string dummyStr, bool ignoreCase)
	{
		var node = dummyStr.ToLowerInvariant() switch
		{
			"ball" => Ball.GetBall()?.Node,
			"myplayer" => Player.GetMyPlayer()?.GetModel(),
			"oppplayer" => Player.GetOppPlayer()?.GetModel(),
			"goal" => Goal.GetGoal()?.Node,
			_ => null,
		};
		if (node != null)
			return node;

		if (dummyStr.Split('.', StringSplitOptions.RemoveEmptyEntries) is [var owner, var anchorName, ..])
		{
			var parent = Enum.TryParse<Etype>(owner, ignoreCase, out var ownerType)
				? EntityManager.Instance.GetEntity(ownerType).Live()?.Node
				: GetRootObject(owner);
			if (parent == null)
				Log.Error("this is a destoryed obj:" + dummyStr);
			return Enum.TryParse<DummyType>(anchorName, ignoreCase, out var anchorType) ? GetDummyTransform(anchorType, parent) : null;
		}
		return Enum.TryParse<DummyType>(dummyStr, ignoreCase, out var type) ? GetDummyTransform(type)
			: Enum.TryParse<Etype>(dummyStr, ignoreCase, out var entity) ? EntityManager.Instance.GetEntity(entity).Live()?.Node : null;
	}
}
