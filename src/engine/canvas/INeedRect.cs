namespace Engine;

/// <summary>Marks components that only work on a canvas. Their node receives a <see cref="UIRect"/> automatically.</summary>
public interface INeedRect;
