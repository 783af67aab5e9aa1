using Engine;

namespace ZT4.Client;

/// <summary>Shows a number, for example the player's coins, and counts up or down when it changes.</summary>
public sealed class RunningNumber : Component
{
	const float RunTime = 0.5f;

	Text text = null!;
	int? lastValue;
	Tween? tween;

	/// <param name="text">The text to update. Does nothing if it's null</param>
	public static void Show(Text? text, long value)
	{
		if (text?.Node.GetOrAdd<RunningNumber>() is not { } number)
			return;
		number.text = text;
		number.AnimateTo((int)value);
	}

	void AnimateTo(int value)
	{
		if (value == lastValue)
			return;
		tween?.Kill();
		tween = lastValue is { } from && Active
			? Tween.Value(from, value, RunTime, current => ShowValue((int)current), Node).OnDone(() => ShowValue(value))
			: null;
		lastValue = value;
		if (tween == null)
			ShowValue(value);
	}

	void ShowValue(int value) => text.Value = GetValueHelper.Instance.GetValue(value);
}
