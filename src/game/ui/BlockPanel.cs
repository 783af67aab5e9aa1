using Engine;

namespace ZT4.Client;

/// <summary>Marks a panel, so that others find it.</summary>
public sealed class BlockPanel : Component;
