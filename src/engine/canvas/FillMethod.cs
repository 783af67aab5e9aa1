namespace Engine;

/// <summary>
/// The edge from which a filled image, such as a progress bar, grows. A radial fill starts at the top and runs clockwise.
/// </summary>
public enum FillMethod { Left, Right, Bottom, Top, Radial }
