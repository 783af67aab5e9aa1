using Engine;

namespace ZT4.Client;

/// <summary>A part of a worn thing that moves by a script of its own.</summary>
public abstract class PartBase : Component;
