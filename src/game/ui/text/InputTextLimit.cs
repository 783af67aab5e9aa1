using System.Text;
using Engine;

namespace ZT4.Client;

/// <summary>Takes signs off the end of a field, one a frame, until its text has no more bytes than the field's limit.</summary>
public sealed class InputTextLimit : Component
{
	InputField? inputField;

	protected override void OnStarted() => inputField = Get<InputField>();

	protected override void OnUpdate()
	{
		if (inputField is { Value: { Length: > 0 } text } && Encoding.UTF8.GetByteCount(text) > inputField.CharacterLimit)
			inputField.Value = text[..^(text.Length > 1 && char.IsSurrogatePair(text, text.Length - 2) ? 2 : 1)];
	}
}
