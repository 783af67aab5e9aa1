namespace Zt4Proto;

/// <summary>Marks match commands that may arrive late because they don't affect the shot, such as emojis.</summary>
public interface IDontNeedTrueSync;
