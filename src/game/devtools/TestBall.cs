using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A test ball that doesn't move and measures its own size.</summary>
public sealed class TestBall : Entity
{
	public Player? shooter { get; private set; }

	/// <summary>The ball's radius, in pitch units.</summary>
	public float BallRadius { get; private set; }

	public override Etype GetEntityType() => Etype.Ball;

	protected override void OnCreated()
	{
		base.OnCreated();
		BallRadius = (Node.GetBelow<MeshRenderer>()?.WorldBounds.Size.X ?? 0) / 2 * Constants.COORDINATE_SCALE;
		shooter = Player.GetKeeper();
	}
}
