namespace Zt4Proto;

/// <summary>
/// Marks match commands that both clients execute. The sender's client executes them in its next logic frame. All other match commands are
/// only executed by the opponent's client.
/// </summary>
public interface IAutoBackMessage;
