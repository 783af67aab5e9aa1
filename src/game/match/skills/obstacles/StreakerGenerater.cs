using System.Globalization;
using System.Numerics;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Sends up to five pitch invaders across the pitch in front of the goal.</summary>
public sealed class StreakerGenerater : MonoBase, IObstacle
{
	const string Model = "GamePlay/Streaker";

	readonly List<Streaker> streakers = [];

	public void Generate(SkillGrowthData growthData)
	{
		var speed = float.Parse(growthData.param1, CultureInfo.InvariantCulture);
		var count = int.Parse(growthData.param2, CultureInfo.InvariantCulture);
		var keeper = CoordinateSysExt.ToEngineVector3(Goal.GetGoal()!.GetKeeperPos());
		for (var i = 0; i < count; i++)
		{
			if (!Enum.TryParse<Etype>($"Streaker{i + 1}", out var type) || ObjectPool.Instance.Pop(Model) is not { } model)
				throw new InvalidDataException($"There can't be {count} pitch invaders");
			model.Active = true;
			model.Name = "Streaker" + i;
			var streaker = model.GetOrAdd<Streaker>();
			streaker.StreakerType = type;
			EntityManager.Instance.RegisterEntity(streaker);
			streaker.SetAnimationClip(AnimationId.StreakRun);
			streakers.Add(streaker);

			// Each pitch invader runs along a path parallel to the goal line. Each path is one metre further from the goal than the previous one,
			// and the direction alternates.
			Vector3 start = keeper + new Vector3(-(i + 4), 0, -(i + 2)), end = keeper + new Vector3(4 - i, 0, -(i + 2));
			streaker.Initail(CoordinateSysExt.ToMyVector3(start), CoordinateSysExt.ToMyVector3(end), speed, i % 2 == 0);
		}
	}

	public override void OnFixedUpdate()
	{
		foreach (var streaker in streakers)
			streaker.OnFixedUpdate();
	}

	/// <summary>Does nothing, because the pitch invaders are registered in the match and receive its messages directly.</summary>
	public void ReciveMessage(IMessage message)
	{
	}

	public void Clear()
	{
		foreach (var streaker in streakers)
		{
			EntityManager.Instance.RemoveEntityIfExsit(streaker);
			ObjectPool.Instance.Push(Model, streaker.Node);
		}
		streakers.Clear();
	}
}
