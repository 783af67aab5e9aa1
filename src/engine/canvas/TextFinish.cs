namespace Engine;

/// <summary>The decorative style of a text. All styles except Plain have a bright rim, a 3D edge and a colour gradient.</summary>
public enum TextFinish { Plain, Silver, Gold, Violet, Green, Red }
