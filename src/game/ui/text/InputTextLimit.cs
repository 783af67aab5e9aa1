using System.Text;
using Engine;

namespace ZT4.Client;

/// <summary>Limits the text in an input field to a number of bytes in UTF-8.</summary>
public sealed class InputTextLimit : Component
{
	InputField? inputField;

	protected override void OnStarted() => inputField = Get<InputField>();

	protected override void OnUpdate()
	{
		if (inputField is not { Value: { Length: > 0 } text } || Encoding.UTF8.GetByteCount(text) <= inputField.CharacterLimit)
			return;
		while (Encoding.UTF8.GetByteCount(text) > inputField.CharacterLimit)
			text = text[..^(text.Length > 1 && char.IsSurrogatePair(text, text.Length - 2) ? 2 : 1)];
		inputField.Value = text;
	}
}
