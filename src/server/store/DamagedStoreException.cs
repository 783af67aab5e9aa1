namespace Server;

/// <summary>The file in which a server keeps everything is broken or gone. <see cref="ServerHost.PutCopyBack"/> lets it begin all the same.</summary>
public sealed class DamagedStoreException(string message, Exception? inner = null) : IOException(message, inner)
{
	/// <summary>When the copy was made, by the clock on the wall; null without any.</summary>
	public DateTime? LastCopy { get; init; }
}
