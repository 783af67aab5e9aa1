using Engine;

namespace ZT4.Client;

/// <summary>Shows a number, for example the player's coins, and counts up or down when it changes.</summary>
public sealed class RunningNumber : Component
{
	const float RunTime = 0.5f;

	Text text = null!;
	int? known;
	Tween? run;

	/// <param name="text">The text to update. Does nothing if it's null</param>
	public static void Show(Text? text, long value)
	{
		if (text?.Node.GetOrAdd<RunningNumber>() is not { } number)
			return;
		number.text = text;
		number.RunTo((int)value);
	}

	void RunTo(int value)
	{
		if (value == known)
			return;
		run?.Kill();
		run = known is { } from && Active ? Tween.Value(from, value, RunTime, now => Write((int)now), Node).OnDone(() => Write(value)) : null;
		known = value;
		if (run == null)
			Write(value);
	}

	void Write(int value) => text.Value = GetValueHelper.Instance.GetValue(value);
}
