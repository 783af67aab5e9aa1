namespace Server;

/// <summary>The file in which a server keeps everything is broken or gone. <see cref="ServerHost.RestoreBackup"/> lets it begin all the same.</summary>
public sealed class DamagedStoreException(string message, Exception? inner = null) : IOException(message, inner)
{
	/// <summary>When the copy was made, by the clock on the wall; null without any.</summary>
	public DateTime? LatestBackup { get; init; }
}
