using Engine;

namespace ZT4.Client;

/// <summary>Marks a panel of the developer tools, so that clicks on it don't count as swipes in the match.</summary>
public sealed class ToolPanel : Component;
