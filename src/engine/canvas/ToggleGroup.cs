namespace Engine;

/// <summary>A group of toggles, of which only one can be on. All toggles below the group's node belong to it.</summary>
public sealed class ToggleGroup : Component
{
	internal readonly List<Toggle> Toggles = [];

	public bool AllowNone { get; set; }
}
