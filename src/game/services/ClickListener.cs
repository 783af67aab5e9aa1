using Engine;

namespace ZT4.Client;

/// <summary>Counts how often the button on its node is clicked.</summary>
public sealed class ClickListener : Component
{
	/// <summary>The button's name in the click statistics.</summary>
	public string fullButtonName { get; set; } = "";

	protected override void OnStarted()
	{
		if (Get<Button>() is { } button)
			button.Clicking += () => ClickStatistics.Instance.Record(fullButtonName);
	}
}
