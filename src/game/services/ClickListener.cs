using Engine;

namespace ZT4.Client;

/// <summary>Counts the presses of the button on its node.</summary>
public sealed class ClickListener : Component
{
	/// <summary>Under which the presses are counted.</summary>
	public string fullButtonName { get; set; } = "";

	protected override void OnCreated()
	{
		if (Get<Button>() is { } button)
			button.Clicked += () => ClickStatistics.Instance.Record(fullButtonName);
	}
}
