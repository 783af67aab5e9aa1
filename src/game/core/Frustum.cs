using System.Numerics;

namespace ZT4.Client;

/// <summary>What a camera sees: its place, its axes, how far, and how wide for each unit of depth.</summary>
public record struct Frustum(Vector3 pos, Vector3 forward, Vector3 right, Vector3 up, float nearZ, float farZ, float rFactor, float uFactor);
