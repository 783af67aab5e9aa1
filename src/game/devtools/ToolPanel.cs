using Engine;

namespace ZT4.Client;

/// <summary>Marks a panel of the developer tools. Clicks on it don't count as swipes in the match behind it.</summary>
public sealed class ToolPanel : Component;
