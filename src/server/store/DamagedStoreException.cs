namespace Server;

/// <summary>Thrown if the player database is damaged or missing.</summary>
public sealed class DamagedStoreException(string message, Exception? inner = null) : IOException(message, inner)
{
	/// <summary>When the latest backup was made, in local time, or null if there is none.</summary>
	public DateTime? LatestBackup { get; init; }
}
