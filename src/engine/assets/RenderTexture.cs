namespace Engine;

/// <summary>A picture that cameras draw into. Its pixels live on the drawing side only.</summary>
public sealed class RenderTexture(int width, int height) : Texture(width, height);
