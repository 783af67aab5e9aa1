using Engine;

namespace ZT4.Client;

public static class TimeExt
{
	/// <summary>Scaled time since the start in milliseconds, cut to whole seconds.</summary>
	public static uint GetFrameTime() => (uint)Clock.Now * 1000;
}
