namespace Zt4Proto;

/// <summary>
/// Marks requests that cost the player something or give a reward. While the server hasn't answered yet, the same request isn't sent again.
/// </summary>
public interface ISingleRequest;
