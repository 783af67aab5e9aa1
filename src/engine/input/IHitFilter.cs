using System.Numerics;

namespace Engine;

/// <summary>
/// Restricts the area in which a widget receives pointer events. Without a filter, this is the whole rectangle of the widget.
/// </summary>
public interface IHitFilter
{
	bool IsRaycastLocationValid(Vector3 world);
}
