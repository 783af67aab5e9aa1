namespace Engine;

/// <summary>From where a filled image grows. Radial ones start at the top and go clockwise.</summary>
public enum FillMethod { Left, Right, Bottom, Top, Radial }
