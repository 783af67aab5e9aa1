/*
 * Takes the configured number of objects from the pool, registers them as entities and hands each
 * to ThrowItem.Setup, which prepares the flight. OnFixedUpdate then moves them in each logic
 * frame, after correcting the path of those that follow a moving target. Revert resets them and
 * returns them to the pool, so throwItems holds the objects in use between Apply and Revert.
 */
using System.Globalization;
using System.Numerics;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Throws objects at a player, or fake balls at the goal.</summary>
public sealed class MThrowItem : MechanismBase
{
	const string throwItemBaseDir = "SkillPrefabs/ThrowItems/", RandomInGoal = "goalrandom";

	List<ThrowItem> throwItems = [];
	string prefabPath = "";
	Node? _targetTrans;

	public override MechanismBase DeepCopy()
	{
		// Gives the copy a list of its own, so that its Revert returns only the objects it threw.
		var copy = (MThrowItem)base.DeepCopy();
		copy.throwItems = [];
		return copy;
	}

	public override void Apply()
	{
		base.Apply();
		string name = FixSkillPrefix(GetText("throwItemName")), targetName = FixSkillPrefix(GetText("throwTarget")),
			startName = FixSkillPrefix(GetText("throwInitalPos"));
		var time = GetConig<float>("throwItemFlyTime");
		if (!(time > 0 && float.IsFinite(time)))
		{
			Log.Error($"The throwItemFlyTime of \"{name}\" must be greater than 0, but is {time}");
			return;
		}

		_targetTrans = targetName == RandomInGoal ? null : Dummys.Instance.GetDummyByStr(targetName, true);
		if (_targetTrans == null && targetName != RandomInGoal || Dummys.Instance.GetDummyByStr(startName, true) is not { } start)
			return;
		var radius = ParseNumber(GetText("ItemRadius"));
		var count = int.TryParse(GetText("ThrowItemNum"), NumberStyles.Integer, CultureInfo.InvariantCulture, out var parsedCount)
			? parsedCount : 1;
		var targetType = targetName.Split('.')[0] switch { "myplayer" => Etype.MyPlayer, "oppplayer" => Etype.OppPlayer, _ => Etype.None };
		// Objects that the shooter throws at the keeper follow the keeper.
		var followsTarget = targetType != Etype.None && (UsedByOpponent ? oppPlayer : myPlayer) is not { IsKeeper: true };
		prefabPath = throwItemBaseDir + name;
		for (var i = 0; i < count; i++)
		{
			// A single object uses the name itself as its type. With a count of 3, the types are
			// the name followed by 1, 2 and 3, but all come from the same prefab.
			if (!Enum.TryParse<Etype>(count == 1 ? name : name + (i + 1), true, out var type)
				|| ObjectPool.Instance.Pop(prefabPath) is not { } itemNode)
			{
				Log.Error($"Can't throw \"{name}\": the item doesn't exist, or too many of them are in use");
				return;
			}
			itemNode.Active = true;
			itemNode.Name = name;
			if (itemNode.Get<Animator>() == null)
				foreach (var clip in Assets.Load<GlbFile>(prefabPath)?.Clips ?? [])
					itemNode.GetOrAdd<Animator>().SetClip(clip.Name, clip);
			var item = itemNode.GetOrAdd<ThrowItem>();
			(item.EntityType, item.Radius, item.FollowsTarget) = (type, radius, followsTarget);
			// Set the position before Setup, which may throw at once and derives the velocity from
			// the object's current position.
			item.SetPosition(start.GetPosition());
			EntityManager.Instance.RegisterEntity(item);
			throwItems.Add(item);
			item.Setup(_targetTrans?.GetPosition() ?? Vector3.Zero, time, targetType, belongedSkill, i);
		}
	}

	public override void OnFixedUpdate()
	{
		for (var i = 0; i < throwItems.Count; i++)
		{
			RecalcFlyingCurve(throwItems[i]);
			throwItems[i].OnFixedUpdate();
		}
	}

	void RecalcFlyingCurve(ThrowItem item)
	{
		if (!item.FollowsTarget || _targetTrans.Live() is not { } target)
			return;
		var targetPosition = target.GetPosition();
		// Compares a squared distance with a tenth of the radius: at radius 40 the limit is 4, so
		// the target must move 2 units. Smaller moves add up, because Target keeps its old value
		// until the curve is refreshed.
		if ((targetPosition - item.Target).LengthSquared() >= item.Radius / 10)
			item.RefreshCurve(targetPosition);
	}

	public override void Revert()
	{
		if (!IsOver)
			return;
		IsOver = false;
		foreach (var item in throwItems)
		{
			item.Reset();
			if (!item.Gone)
				ObjectPool.Instance.Push(prefabPath, item.Node);
		}
		throwItems.Clear();
	}
}
