namespace ZT4.Client;

/// <summary>The layers of a face.</summary>
public enum HeadPart { Skin, Eye, Mouth, Tattoo }
