using Engine;

namespace ZT4.Client;

/// <summary>Counts how often the button on its node is clicked.</summary>
public sealed class ClickListener : Component
{
	/// <summary>The name under which the button's clicks are counted.</summary>
	public string fullButtonName { get; set; } = "";

	protected override void OnStarted()
	{
		if (Get<Button>() is { } button)
			button.Clicking += () => ClickStatistics.Instance.Record(fullButtonName);
	}
}
