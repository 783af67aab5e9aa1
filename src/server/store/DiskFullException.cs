namespace Server;

/// <summary>Thrown if the player database can't be changed because the disk is full.</summary>
public sealed class DiskFullException(Exception? inner = null)
	: IOException("The disk is full. Free up some space.", inner);
