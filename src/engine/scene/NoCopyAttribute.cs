namespace Engine;

/// <summary>A public property that a copy of the component must not take over.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class NoCopyAttribute : Attribute;
