namespace Zt4Proto;

/// <summary>A match command that may come a little late without harm. Of any other one that does, the log tells as of an error.</summary>
public interface IDontNeedTrueSync;
