namespace ZT4.Client;

/// <summary>The channels of the chat.</summary>
public enum ChatType { World = 1, Club }
