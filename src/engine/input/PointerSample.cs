using System.Numerics;

namespace Engine;

/// <param name="Position">pixels from the lower left corner</param>
/// <param name="Time">real seconds, to be compared only with those of other samples</param>
public readonly record struct PointerSample(Vector2 Position, bool Down, double Time);
