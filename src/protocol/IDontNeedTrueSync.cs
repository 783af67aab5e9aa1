namespace Zt4Proto;

/// <summary>Marks match commands that are allowed to arrive late. If any other match command is late, an error is logged.</summary>
public interface IDontNeedTrueSync;
