namespace ZT4.Client;

/// <summary>A text that is written again and again in the same place. Copy it with ToString to keep it.</summary>
public sealed class TextBuffer
{
	readonly char[] content = new char[StringHelper.max_char_size];

	public int Length { get; private set; }

	public ReadOnlySpan<char> Text => content.AsSpan(0, Length);

	public void SetLength(int length)
	{
		if (length > content.Length)
			throw new ArgumentOutOfRangeException(nameof(length));
		Length = length;
	}

	public void CopyFrom(ReadOnlySpan<char> text)
	{
		SetLength(text.Length);
		text.CopyTo(content);
	}

	public override string ToString() => Text.ToString();
}
