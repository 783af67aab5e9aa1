using Engine;

namespace ZT4.Client;

/// <summary>A view that the player can return to. Its node stays inactive until then.</summary>
public sealed record ViewInfo(string ViewId, Node ViewObj);
