namespace Engine;

public enum TrackKind { Position, Rotation, Scale }

/// <summary>How one bone moves: times in seconds, and three or four values for each.</summary>
public sealed record Track(string Node, TrackKind Kind, float[] Times, float[] Values);

/// <summary>A movement of a skeleton.</summary>
public sealed record Clip(string Name, float Length, Track[] Tracks)
{
	public bool Loop { get; init; }
}
