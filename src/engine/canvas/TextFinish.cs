namespace Engine;

/// <summary>How a word's face is worked: plain, or raised with a rim, a lip below and a face that darkens to its foot.</summary>
public enum TextFinish { Plain, Silver, Gold, Violet, Green, Red }
