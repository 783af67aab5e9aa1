using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A ball that only lies there and knows its size.</summary>
public sealed class TestBall : Entity
{
	public Player? shooter { get; private set; }

	/// <summary>Game units.</summary>
	public float BallRadius { get; private set; }

	public override Etype GetEntityType() => Etype.Ball;

	protected override void OnCreated()
	{
		base.OnCreated();
		BallRadius = (Node.GetBelow<MeshRenderer>()?.WorldBounds.Size.X ?? 0) / 2 * Constants.COORDINATE_SCALE;
		shooter = Player.GetKeeper();
	}
}
