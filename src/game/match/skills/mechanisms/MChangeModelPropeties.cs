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
		string newParent = GetText("modelNewPositon"), lookTarget = GetText("ModelTowards"), visibleText = GetText("ModelVisible");
		string positionText = GetText("modelLocalPos"), rotationText = GetText("modelNewRotation").Trim(),
			scaleText = GetText("modelNewScale").Trim();
		changeModelTarget = FixSkillPrefix(GetText("changeModelTarget"));
		if (changeModelTarget.Length == 0)
		{
			Log.Error("changeModel target is null");
			return;
		}
		if ((target = FindTarget() ?? CreateTarget()) is not { } model)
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
		if (scaleText.Length > 0)
			Resize(model, ParseVector(scaleText));
		if (positionText.Length > 0)
			model.LocalPosition = ParseVector(positionText);
		if (rotationText.Length > 0 && ParseVector(rotationText) is var angles)
			model.LocalRotation = Rotations.FromEuler(angles.X, angles.Y, angles.Z);
		originVisible = model.Active;
		if (bool.TryParse(visibleText, out var shown))
			model.Active = shown;
		if (lookTarget.Length > 0 && Find(lookTarget) is { } lookNode)
			model.LookAt(lookNode.Position);
	}

	// Both players may have the same object, such as a bottle, in the same round. Search for the one that belongs to this skill's user.
	Node? FindTarget() => Dummys.Instance.GetDummyByStr(changeModelTarget, true)
		?? SkillManager.SkillRootGo?.Child(changeModelTarget)
		?? (UsedByOpponent ? oppPlayer : myPlayer)?.Node.FindChildRecursive(changeModelTarget);

	Node? CreateTarget()
	{
		dynamicPrefabPath = DynamicPrefabBaseDir + changeModelTarget;
		if (ObjectPool.Instance.Pop(dynamicPrefabPath) is not { } created)
			return null;
		created.Active = true;
		created.Position = farAway;
		created.Name = changeModelTarget;
		isCreated = true;
		if (created.Get<Entity>() is { } entity)
			EntityManager.Instance.RegisterEntity(entity);
		return created;
	}

	/// <summary>
	/// Scales a model and announces its new size to the match. For example, if a skill enlarges the net, the goal becomes larger, too.
	/// </summary>
	void Resize(Node model, Vector3 scale)
	{
		var notification = new ClientInnerMsg(OPCODE_GAME.MsgHaveModelPropetyChanged).Put("name", changeModelTarget)
			.Put("preScale", model.LocalScale).Put("nowScale", scale);
		model.LocalScale = scale;
		MessageDispatcher.Instance.DispatchMessage(notification);
	}

	/// <summary>Parses a vector in the form "x,y,z".</summary>
	static Vector3 ParseVector(string text) => text.Split(',') is [var x, var y, var z]
		? new(ParseNumber(x), ParseNumber(y), ParseNumber(z))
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
