namespace Engine;

/// <summary>What a scrolled content does at its ends: gives a little and springs back, stops, or goes on.</summary>
public enum ScrollMovement { Elastic, Clamped, Unrestricted }
