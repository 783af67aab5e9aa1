namespace Zt4Proto;

/// <summary>Marks match commands that may arrive late. For other match commands, a delay is logged as an error.</summary>
public interface IDontNeedTrueSync;
