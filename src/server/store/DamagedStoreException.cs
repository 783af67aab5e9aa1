namespace Server;

/// <summary>The player database is damaged or missing. <see cref="ServerHost.RestoreBackup"/> repairs it.</summary>
public sealed class DamagedStoreException(string message, Exception? inner = null) : IOException(message, inner)
{
	/// <summary>When the latest backup was made, in local time. Null if there is no backup.</summary>
	public DateTime? LatestBackup { get; init; }
}
