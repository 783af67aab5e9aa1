using Engine;

namespace ZT4;

/// <summary>Places its node far away from everything that is visible.</summary>
public sealed class ObjectPoolRoot : Component
{
	protected override void OnCreated() => Node.Position = new(500, 0, 0);
}
