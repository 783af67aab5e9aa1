using System.Numerics;

namespace Engine;

/// <param name="Position">The position in pixels, from the lower left corner</param>
/// <param name="Time">The real time in seconds. Only compare it with the time of other samples.</param>
public readonly record struct PointerSample(Vector2 Position, bool Down, double Time);
