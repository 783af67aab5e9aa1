using System.Numerics;

namespace Engine;

/// <summary>Restricts the area in which a widget receives pointer events. The default is its whole rectangle.</summary>
public interface IHitFilter
{
	bool IsRaycastLocationValid(Vector3 world);
}
