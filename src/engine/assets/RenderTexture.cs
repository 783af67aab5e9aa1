namespace Engine;

/// <summary>A texture that cameras render to. Its pixels only exist on the GPU.</summary>
public sealed class RenderTexture(int width, int height) : Texture(width, height);
