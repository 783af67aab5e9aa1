using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>Flies in from the left, slows down in the middle and leaves to the right.</summary>
public sealed class SkillNameAni : Component
{
	const float Distance = 1600;

	/// <summary>Seconds: long enough to read who did what.</summary>
	public const float Duration = 1.6f;

	float time;
	Vector3 rest;

	protected override void OnCreated()
	{
		Node.GetOrAdd<CanvasGroup>();
		rest = Node.LocalPosition;
		// Both players may use a skill at the same moment: the second name goes below the first.
		while (World.All<SkillNameAni>().Any(other => other != this && other.rest.Y == rest.Y))
			rest.Y -= Node.Rect!.Height;
		OnUpdate();
	}

	protected override void OnUpdate()
	{
		time += Clock.RealDelta;
		// -1 to 1, and long near 0.
		var t = Math.Clamp(time / Duration * 2 - 1, -1, 1);
		Node.LocalPosition = rest + new Vector3(Distance * MathF.Pow(t, 5), 0, 0);
		Get<CanvasGroup>()!.Alpha = Math.Clamp((1 - MathF.Abs(t)) * 4, 0, 1);
	}
}
