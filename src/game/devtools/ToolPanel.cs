using Engine;

namespace ZT4.Client;

/// <summary>Marks a developers' panel, so that the match behind it does not take its presses for swipes.</summary>
public sealed class ToolPanel : Component;
