namespace ZT4.Client;

/// <summary>Developers leave parts of the match out with these.</summary>
public sealed class DebugViewManagaer : Singleton<DebugViewManagaer>
{
	public bool ShowWind = true, ShowPower = true, ShowEmotion = true, ShowSkill = true, ShowStadium = true, ShowSlide = true;
}
