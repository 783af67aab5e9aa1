using ZT4.Client;

namespace ZT4;

/// <summary>Pools that many share.</summary>
public static class PoolUtility
{
	/// <summary>Lists come back empty.</summary>
	public static GenericObjectPool<List<uint>> uintListPool { get; } = new(onRelease: static list => list.Clear());

	/// <summary>Sets of buffers for <see cref="StringHelper.Split(ReadOnlySpan{char}, char, TextBuffer[])"/>.</summary>
	public static GenericObjectPoolCustomCreator<TextBuffer[]> splitArrayPool { get; } =
		new(static () => [.. Enumerable.Range(0, StringHelper.max_array_size).Select(static _ => new TextBuffer())]);
}
