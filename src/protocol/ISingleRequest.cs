namespace Zt4Proto;

/// <summary>
/// Marks requests that cost the player something or give a reward. Until the server has answered, the same request can't be sent again.
/// </summary>
public interface ISingleRequest;
