using System.Text;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Limits the length of a text field, for example to 10 letters or 5 Chinese characters.</summary>
public sealed class CheckCodingFormat : Component
{
	/// <summary>
	/// Defines which characters count as two when the length of a text is limited. For example, Wide counts Chinese characters as two, and
	/// UTF8 all characters outside ASCII.
	/// </summary>
	public enum CodingType { UTF8 = 1, ASCII = 2, Unicode = 3, GB = 4, Wide = 5 }

	InputField inputField = null!;

	public event Action<string>? onChangeValueCallBack, onEndEditCallBack;

	public CodingType codingType { get; set; } = CodingType.UTF8;

	/// <summary>The maximum length of the text.</summary>
	public int BYTE_LIMIT { get; private set; }

	protected override void OnCreated()
	{
		inputField = Get<InputField>()!;
		BYTE_LIMIT = inputField.CharacterLimit;
		inputField.Changed += _ => CutInput(onChangeValueCallBack);
		inputField.Ended += _ => CutInput(onEndEditCallBack);
	}

	/// <summary>Shortens the player's input if it's too long.</summary>
	void CutInput(Action<string>? listeners)
	{
		inputField.Value = Cut(inputField.Value, codingType, BYTE_LIMIT);
		listeners?.Invoke(inputField.Value);
	}

	/// <summary>Shortens a text to the maximum length.</summary>
	public static string Cut(string text, CodingType coding, int limit)
	{
		if (!Enum.IsDefined(coding))
			return "";
		var length = 0;
		for (var i = 0; i < text.Length; i++)
			if ((length += GetCharacterLength(text[i], coding)) > limit)
				return text[..(i > 0 && char.IsSurrogatePair(text, i - 1) ? i - 1 : i)];
		return text;
	}

	static int GetCharacterLength(char character, CodingType coding) => coding switch
	{
		CodingType.Unicode => character > 0xFF,
		CodingType.Wide => PlayerName.IsWide(character),
		CodingType.ASCII => character is > '\x7F' or '?',
		CodingType.GB => char.IsSurrogate(character) || Encoding.Default.GetByteCount([character]) > 1,
		_ => character > '\x7F',
	} ? 2 : 1;
}
