using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// A ball that developers can place on the pitch for tests. It doesn't move, and its radius is measured from its 3D model.
/// </summary>
public sealed class TestBall : Entity
{
	public Player? shooter { get; private set; }

	/// <summary>The ball's radius, in centimetres.</summary>
	public float BallRadius { get; private set; }

	public override Etype GetEntityType() => Etype.Ball;

	protected override void OnCreated()
	{
		base.OnCreated();
		BallRadius = (Node.GetBelow<MeshRenderer>()?.WorldBounds.Size.X ?? 0) / 2 * Constants.COORDINATE_SCALE;
		shooter = Player.GetKeeper();
	}
}
