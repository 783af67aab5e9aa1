using System.Numerics;
using Base;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Moves, rotates, scales, shows or hides a model in the match. If the model doesn't exist, it's created.</summary>
public sealed class MChangeModelPropeties : MechanismBase
{
	const string DynamicPrefabBaseDir = "SkillPrefabs/DynamicPrefabs/";

	/// <summary>New models start far away, so that no player sees them before they are in position.</summary>
	static readonly Vector3 farAway = new(0, 0, 100000);

	Node? target, originParent;
	Vector3 originLocalPos, originScale;
	Quaternion originRotation;
	string changeModelTarget = "", dynamicPrefabPath = "";
	bool originVisible, isCreated;

	public override void Apply()
	{
		base.Apply();
		string newParent = GetText("modelNewPositon"), towards = GetText("ModelTowards"), visible = GetText("ModelVisible");
		string place = GetText("modelLocalPos"), turn = GetText("modelNewRotation").Trim(), size = GetText("modelNewScale").Trim();
		changeModelTarget = FixSkillPrefix(GetText("changeModelTarget"));
		if (changeModelTarget.Length == 0)
		{
			Log.Error("changeModel target is null");
			return;
		}
		if ((target = FindTarget() ?? MakeTarget()) is not { } model)
		{
			Log.Error("cant find prefab:" + changeModelTarget);
			IsOver = false;
			return;
		}

		if (model.Get<ThrowItem>() is { } flying)
			flying.NeedStop = true;
		(originParent, originLocalPos, originRotation, originScale) = (model.Parent, model.LocalPosition, model.LocalRotation, model.LocalScale);
		if (newParent.Length > 0 && Find(newParent) is { } anchor)
		{
			model.SetParent(anchor, keepWorldPose: false);
			model.LocalPosition = Vector3.Zero;
		}
		if (size.Length > 0)
			Resize(model, Vector(size));
		if (place.Length > 0)
			model.LocalPosition = Vector(place);
		if (turn.Length > 0 && Vector(turn) is var angles)
			model.LocalRotation = Rotations.FromEuler(angles.X, angles.Y, angles.Z);
		originVisible = model.Active;
		if (bool.TryParse(visible, out var shown))
			model.Active = shown;
		if (towards.Length > 0 && Find(towards) is { } aim)
			model.LookAt(aim.Position);
	}

	// Both players may have the same object, such as a bottle, in the same round. Search for the one that belongs to this skill's user.
	Node? FindTarget() => Dummys.Instance.GetDummyByStr(changeModelTarget, true)
		?? SkillManager.SkillRootGo?.Child(changeModelTarget)
		?? (UsedByOpponent ? oppPlayer : myPlayer)?.Node.FindChildRecursive(changeModelTarget);

	Node? MakeTarget()
	{
		dynamicPrefabPath = DynamicPrefabBaseDir + changeModelTarget;
		if (ObjectPool.Instance.Pop(dynamicPrefabPath) is not { } made)
			return null;
		made.Active = true;
		made.Position = farAway;
		made.Name = changeModelTarget;
		isCreated = true;
		if (made.Get<Entity>() is { } entity)
			EntityManager.Instance.RegisterEntity(entity);
		return made;
	}

	/// <summary>
	/// Scales a model and announces its new size to the match. For example, if a skill enlarges the net, the goal becomes larger, too.
	/// </summary>
	void Resize(Node model, Vector3 scale)
	{
		var news = new ClientInnerMsg(OPCODE_GAME.MsgHaveModelPropetyChanged).Put("name", changeModelTarget)
			.Put("preScale", model.LocalScale).Put("nowScale", scale);
		model.LocalScale = scale;
		MessageDispatcher.Instance.DispatchMessage(news);
	}

	/// <summary>Parses a vector in the form "x,y,z".</summary>
	static Vector3 Vector(string text) => text.Split(',') is [var x, var y, var z]
		? new(Number(x), Number(y), Number(z))
		: throw new FormatException($"\"{text}\" isn't a vector in the form \"x,y,z\"");

	public override void Revert()
	{
		if (!IsOver)
			return;
		IsOver = false;
		if (target.Live() is { } model)
		{
			if (model.Parent != originParent)
				model.SetParent(originParent.Live(), keepWorldPose: false);
			(model.LocalPosition, model.LocalRotation, model.Active) = (originLocalPos, originRotation, originVisible);
			Resize(model, originScale);
			if (isCreated)
			{
				if (model.Get<Entity>() is { } entity)
					EntityManager.Instance.RemoveEntity(entity);
				ObjectPool.Instance.Push(dynamicPrefabPath, model);
			}
		}
		(target, originParent, isCreated) = (null, null, false);
	}
}
