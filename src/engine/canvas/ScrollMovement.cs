namespace Engine;

/// <summary>Defines what happens when the player scrolls beyond the end of the content.</summary>
public enum ScrollMovement { Elastic, Clamped, Unrestricted }
