namespace Zt4Proto;

/// <summary>
/// Marks match commands, such as a dive, that the sender's client executes in its next logic frame. Shots aren't marked, because the
/// keeper's client decides in which frame they take effect.
/// </summary>
public interface IAutoBackMessage;
