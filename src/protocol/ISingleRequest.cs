namespace Zt4Proto;

/// <summary>It costs something, or brings something. Who presses again before the server has answered means the same one.</summary>
public interface ISingleRequest;
