using Engine;

namespace ZT4.Client;

/// <summary>A view to go back to; its object waits inactive.</summary>
public sealed record ViewInfo(string ViewId, Node ViewObj);
