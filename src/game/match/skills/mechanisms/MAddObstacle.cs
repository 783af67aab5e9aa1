using Base;
using Engine;
using Google.Protobuf;

namespace ZT4.Client;

/// <summary>
/// Places an obstacle between the ball and the goal. The obstacle stays until the skill ends, so only use this effect in a skill's last
/// group of effects. The next group would wait for the end of this effect and never start.
/// </summary>
public sealed class MAddObstacle : MechanismBase
{
	const string Folder = "SkillPrefabs/Obstacles/";

	IObstacle? obstacle;
	Node? obstacleGeneratorObj;
	string generatorPrefabPath = "";
	bool haveApply;

	public override void Apply()
	{
		base.Apply();
		var name = GetText("BarriePrefabName");
		try
		{
			generatorPrefabPath = Folder + name;
			obstacleGeneratorObj = ObjectPool.Instance.Pop(generatorPrefabPath) ?? throw new FileNotFoundException("The obstacle has no model");
			obstacleGeneratorObj.Active = true;
			obstacleGeneratorObj.Name = "ObstacleGenerator";
			obstacle = obstacleGeneratorObj.Get<IObstacle>();
			obstacle!.Generate(SkillManager.Instance.GetGrowthData(belongedSkill.SkillID, belongedSkill.SkillLevel)!);
		}
		catch (Exception e)
		{
			Fault.Report(e, $"Adding the obstacle \"{name}\"");
		}
		IsOver = false;
		haveApply = true;
	}

	public override void Revert()
	{
		if (!haveApply)
			return;
		IsOver = haveApply = false;
		obstacle?.Clear();
		obstacle = null;
		if (obstacleGeneratorObj.Live() is { } generator)
			ObjectPool.Instance.Push(generatorPrefabPath, generator);
		obstacleGeneratorObj = null;
	}

	public override void OnFixedUpdate() => obstacle?.OnFixedUpdate();

	public override void ReciveMessage(IMessage message)
	{
		base.ReciveMessage(message);
		obstacle?.ReciveMessage(message);
	}
}
