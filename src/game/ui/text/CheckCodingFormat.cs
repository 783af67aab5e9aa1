using System.Text;
using Base;
using Engine;

namespace ZT4.Client;

/// <summary>Keeps what is typed below a length in which large signs count twice: a limit of 10 takes 10 letters or 5 Chinese signs.</summary>
public sealed class CheckCodingFormat : Component
{
	/// <summary>Wide counts only signs twice that take the room of two letters.</summary>
	public enum CodingType { UTF8 = 1, ASCII = 2, Unicode = 3, GB = 4, Wide = 5 }

	InputField inputField = null!;

	public event Action<string>? onChangeValueCallBack, onEndEditCallBack;

	public CodingType codingType { get; set; } = CodingType.UTF8;

	/// <summary>The field's own limit when it was made.</summary>
	public int BYTE_LIMIT { get; private set; }

	protected override void OnCreated()
	{
		inputField = Get<InputField>()!;
		BYTE_LIMIT = inputField.CharacterLimit;
		inputField.Changed += _ => Cut(onChangeValueCallBack);
		inputField.Ended += _ => Cut(onEndEditCallBack);
	}

	/// <param name="listeners">hear what is left; it is cut also when nobody does</param>
	void Cut(Action<string>? listeners)
	{
		inputField.Value = Cut(inputField.Value, codingType, BYTE_LIMIT);
		listeners?.Invoke(inputField.Value);
	}

	/// <summary>The start of a text that stays within a limit.</summary>
	public static string Cut(string text, CodingType coding, int limit)
	{
		if (!Enum.IsDefined(coding))
			return "";
		var sum = 0;
		for (var i = 0; i < text.Length; i++)
			if ((sum += Weight(text[i], coding)) > limit)
				return text[..(i > 0 && char.IsSurrogatePair(text, i - 1) ? i - 1 : i)];
		return text;
	}

	static int Weight(char sign, CodingType coding) => coding switch
	{
		CodingType.Unicode => sign > 0xFF,
		CodingType.Wide => PlayerName.IsWide(sign),
		CodingType.ASCII => sign is > '\x7F' or '?',
		CodingType.GB => char.IsSurrogate(sign) || Encoding.Default.GetByteCount([sign]) > 1,
		_ => sign > '\x7F',
	} ? 2 : 1;
}
