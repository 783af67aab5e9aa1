using Engine;

namespace ZT4.Client;

/// <summary>A toggle whose check mark is active only while it is on.</summary>
public sealed class MyToggle : Toggle;
