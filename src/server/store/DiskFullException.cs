namespace Server;

/// <summary>Thrown if the player database can't be changed because the disk is full.</summary>
public sealed class DiskFullException(Exception? inner = null)
	: IOException("Your disk is full, so the game can't save. Free up some space, then restart.", inner);
