namespace ZT4.Client;

/// <summary>Debug switches that hide parts of a match.</summary>
public sealed class DebugViewManagaer : Singleton<DebugViewManagaer>
{
	public bool ShowWind { get; set; } = true;
	public bool ShowPower { get; set; } = true;
	/// <summary>Whether emojis and their button are shown.</summary>
	public bool ShowEmotion { get; set; } = true;
	public bool ShowSkill { get; set; } = true;
	public bool ShowStadium { get; set; } = true;
	public bool ShowSlide { get; set; } = true;
}
