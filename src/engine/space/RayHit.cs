/*
 * Carries one collider hit from RayCast to its callers.
 */
using System.Numerics;

namespace Engine;

/// <summary>
/// Distance is 0 if the ray starts inside the collider's box.
/// </summary>
public readonly record struct RayHit(Node Node, Vector3 Point, Vector3 Normal, float Distance);
