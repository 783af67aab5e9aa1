namespace Engine;

public enum TrackKind { Position, Rotation, Scale }

/// <summary>
/// The keyframes for one bone. Each keyframe has a time in seconds, and three values for a position or scale, or four for a rotation.
/// </summary>
public sealed record Track(string Node, TrackKind Kind, float[] Times, float[] Values);

/// <summary>An animation clip for a skeleton.</summary>
public sealed record Clip(string Name, float Length, Track[] Tracks)
{
	public bool Loop { get; init; }
}
