using System.Numerics;

namespace Engine;

/// <param name="Position">pixels from the lower left corner</param>
/// <param name="Time">real seconds, as <see cref="Clock.RealNow"/> counts</param>
public readonly record struct PointerSample(Vector2 Position, bool Down, double Time);
