namespace Engine;

/// <summary>Toggles of which one is on. Those below its node join by themselves.</summary>
public sealed class ToggleGroup : Component
{
	internal readonly List<Toggle> Toggles = [];

	public bool AllowNone { get; set; }
}
