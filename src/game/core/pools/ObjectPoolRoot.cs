using Engine;

namespace ZT4;

/// <summary>Stands far from all that is drawn.</summary>
public sealed class ObjectPoolRoot : Component
{
	protected override void OnCreated() => Node.Position = new(500, 0, 0);
}
