namespace Zt4Proto;

/// <summary>A match command that may come a little late without harm.</summary>
public interface IDontNeedTrueSync;
