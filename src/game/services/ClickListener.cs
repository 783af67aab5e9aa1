using Engine;

namespace ZT4.Client;

/// <summary>Counts the presses of the button on its node.</summary>
public sealed class ClickListener : Component
{
	/// <summary>Under which the presses are counted.</summary>
	public string fullButtonName { get; set; } = "";

	protected override void OnStarted()
	{
		if (Get<Button>() is { } button)
			button.Clicking += () => ClickStatistics.Instance.Record(fullButtonName);
	}
}
