using Engine;

namespace ZT4.Client;

public static class TimerExtensions
{
	/// <summary>A timer that ends silently with its owner.</summary>
	public static void AttachTimer(this Component owner, float duration, Action? onComplete, string? name = null,
		Action<float>? onUpdate = null, bool isLooped = false, bool useRealTime = false) =>
		Timer.Register(duration, onComplete, name, onUpdate, isLooped, useRealTime, owner);
}
