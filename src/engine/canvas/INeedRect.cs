namespace Engine;

/// <summary>A component that only makes sense on a canvas; its node gets a place there.</summary>
public interface INeedRect;
