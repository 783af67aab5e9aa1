namespace Zt4Proto;

/// <summary>Marks match commands that also take effect in the sender's client, in its next logic frame.</summary>
public interface IAutoBackMessage;
