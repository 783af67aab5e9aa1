namespace ZT4.Client;

/// <summary>The store's tabs.</summary>
public enum StorePart
{
	ChestStore = 7,
}
