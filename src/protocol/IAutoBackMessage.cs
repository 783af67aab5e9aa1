namespace Zt4Proto;

/// <summary>A match command that its sender's own game hears too, in its next frame, without waiting for the other side.</summary>
public interface IAutoBackMessage;
