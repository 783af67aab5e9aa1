using System.Globalization;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// Places a whirlwind halfway between the shooter and the keeper. A ball that flies into it is carried around and upwards until the round
/// ends.
/// </summary>
public sealed class VortexGenerater : MonoBase, IObstacle
{
	const string Model = "GamePlay/Vortex";

	Vortex? vortex;

	public void Generate(SkillGrowthData growthData)
	{
		var scale = float.Parse(growthData.param1, CultureInfo.InvariantCulture);
		var model = ObjectPool.Instance.Pop(Model) ?? throw new FileNotFoundException(Model);
		model.Active = true;
		model.LocalScale = new(scale);
		model.Name = "Vortex";
		vortex = model.GetOrAdd<Vortex>();
		EntityManager.Instance.RegisterEntity(vortex);
		vortex.SetPosition((Player.GetShooter()!.GetPosition() + Player.GetKeeper()!.GetPosition()) / 2);
	}

	public void ReciveMessage(IMessage message)
	{
		if (message is not BallCollideInsideMsg { Who: Etype.Votex } || vortex.Live() is not { } wind || Ball.GetBall() is not { } ball)
			return;
		ball.Detach();
		ball.Node.GetOrAdd<BallCollideVotexEffect>().SetPivot(wind.Node.Position);
		SoundsManger.Instance.Play(SoundID.Gust);
	}

	/// <summary>Removes the whirlwind after a shot that it didn't catch. Otherwise it would block the shooter's view.</summary>
	public override void OnFixedUpdate()
	{
		vortex.Live()?.OnFixedUpdate();
		if (vortex != null && Ball.GetBall() is { BallResult: not BallResult.Unknow } ball && ball.Node.Get<BallCollideVotexEffect>() == null)
			Clear();
	}

	public void Clear()
	{
		Ball.GetBall()?.Node.Get<BallCollideVotexEffect>()?.Destroy();
		if (vortex.Live() is { } wind)
		{
			EntityManager.Instance.RemoveEntityIfExsit(wind);
			ObjectPool.Instance.Push(Model, wind.Node);
		}
		vortex = null;
	}
}
