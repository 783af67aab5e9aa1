namespace Zt4Proto;

/// <summary>A match command that its sender applies at once, without waiting for the other side.</summary>
public interface IAutoBackMessage;
