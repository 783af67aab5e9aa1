using Engine;

namespace ZT4;

/// <summary>Keeps unused nodes far away from the stadium, so that they're never visible.</summary>
public sealed class ObjectPoolRoot : Component
{
	protected override void OnCreated() => Node.Position = new(500, 0, 0);
}
