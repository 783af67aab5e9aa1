using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>One of the men in a wall before the ball.</summary>
public sealed class WallPlayer : BasePlayer
{
	static readonly Vector3 size = new(0.62f, 1.86f, 0.36f);

	protected override void OnCreated()
	{
		base.OnCreated();
		var box = Node.GetOrAdd<Collider>();
		(box.Size, box.Center) = (size, new(0, size.Y / 2, 0));
		Node.GetOrAdd<Animator>();
		InitSplitAnimMode();
	}
}
