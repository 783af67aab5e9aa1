namespace Zt4Proto;

/// <summary>
/// Marks requests that cost the player something or give a reward. The client doesn't repeat such a request until the server has processed
/// it.
/// </summary>
public interface ISingleRequest;
