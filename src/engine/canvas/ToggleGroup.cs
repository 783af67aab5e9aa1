namespace Engine;

/// <summary>A group of toggles, of which only one can be on. Toggles below its node are added automatically.</summary>
public sealed class ToggleGroup : Component
{
	internal readonly List<Toggle> Toggles = [];

	public bool AllowNone { get; set; }
}
