using System.Numerics;

namespace Engine;

/// <summary>Has a finer say on where its widget can be hit than the rectangle.</summary>
public interface IHitFilter
{
	bool IsRaycastLocationValid(Vector3 world);
}
