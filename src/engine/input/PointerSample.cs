using System.Numerics;

namespace Engine;

/// <param name="Position">The pointer position in pixels from the lower left corner</param>
/// <param name="Time">The time of the sample in seconds. It's only comparable with the time of other samples</param>
public readonly record struct PointerSample(Vector2 Position, bool Down, double Time);
