namespace Engine;

/// <summary>What happens when the content is scrolled beyond its end.</summary>
public enum ScrollMovement { Elastic, Clamped, Unrestricted }
