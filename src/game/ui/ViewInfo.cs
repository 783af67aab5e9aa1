using Engine;

namespace ZT4.Client;

/// <summary>A view (full-screen page) that is hidden until the player returns to it.</summary>
public sealed record ViewInfo(string ViewId, Node ViewObj);
