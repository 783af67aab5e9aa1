namespace ZT4.Client;

/// <summary>Who hears what is said.</summary>
public enum ChatType { World = 1, Club }
