using Engine;

namespace ZT4.Client;

/// <summary>Gives a place for a camera its field of view.</summary>
public sealed class DataHolder : Component
{
	/// <summary>Degrees from bottom to top.</summary>
	public float fieldOfView { get; set; }
}
