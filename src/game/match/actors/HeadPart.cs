namespace ZT4.Client;

/// <summary>The textures of a face that can be changed individually.</summary>
public enum HeadPart { Skin, Eye, Mouth, Tattoo }
