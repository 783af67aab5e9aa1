using Engine;

namespace ZT4.Client;

/// <summary>The number beside a purse. It runs to its new value, so that the player sees what he has won or paid.</summary>
public sealed class RunningNumber : Component
{
	const float RunTime = 0.5f;

	Text text = null!;
	int? known;
	Tween? run;

	/// <param name="text">null where a template has no place for it</param>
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
