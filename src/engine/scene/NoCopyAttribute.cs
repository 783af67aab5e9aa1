namespace Engine;

/// <summary>Marks a public property or field that isn't copied when a component is cloned.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class NoCopyAttribute : Attribute;
