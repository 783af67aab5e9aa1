using Engine;

namespace ZT4.Client;

/// <summary>A view (full-screen page) in the navigation history. It's hidden until the player goes back to it.</summary>
public sealed record ViewInfo(string ViewId, Node ViewObj);
