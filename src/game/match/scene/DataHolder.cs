using Engine;

namespace ZT4.Client;

/// <summary>Stores the field of view for a camera position.</summary>
public sealed class DataHolder : Component
{
	/// <summary>The vertical field of view, in degrees.</summary>
	public float fieldOfView { get; set; }
}
