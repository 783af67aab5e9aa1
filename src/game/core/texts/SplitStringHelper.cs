namespace ZT4.Client;

/// <summary>Walks over the parts of a text without making new ones.</summary>
public sealed class SplitStringHelper
{
	TextBuffer[] strs = [];
	int length, pos = -1;

	public static GenericObjectPool<SplitStringHelper> pool { get; } = new(
		static taken => (taken.strs, taken.pos, taken.length) = (PoolUtility.splitArrayPool.Get(), -1, 0),
		static given => PoolUtility.splitArrayPool.Release(given.strs));

	public TextBuffer curr => strs[pos];

	public int SplitString(ReadOnlySpan<char> str, char c) => length = StringHelper.Split(str, c, strs);

	/// <summary>After the last part it stands before the first again.</summary>
	public bool MoveNext()
	{
		if (++pos < length)
			return true;
		pos = -1;
		return false;
	}
}
