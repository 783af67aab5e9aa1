namespace Engine;

public enum TrackKind { Position, Rotation, Scale }

/// <summary>The keyframes of one bone. Times are in seconds, with three or four values for each.</summary>
public sealed record Track(string Node, TrackKind Kind, float[] Times, float[] Values);

/// <summary>An animation clip for a skeleton.</summary>
public sealed record Clip(string Name, float Length, Track[] Tracks)
{
	public bool Loop { get; init; }
}
