using System.Numerics;
using Engine;

namespace ZT4.Client;

/// <summary>
/// An animated label that shows the name of a skill. It flies across the screen and slows down in the middle, so that players can read it.
/// </summary>
public sealed class SkillNameAni : Component
{
	const float Distance = 1600;

	/// <summary>How long the skill's name takes to cross the screen, in seconds.</summary>
	public const float Duration = 1.6f;

	float time;
	Vector3 centrePosition;

	protected override void OnCreated()
	{
		Node.GetOrAdd<CanvasGroup>();
		centrePosition = Node.LocalPosition;
		// If both players use a skill at the same time, the second skill's name appears below the first.
		while (World.All<SkillNameAni>().Any(other => other != this && other.centrePosition.Y == centrePosition.Y))
			centrePosition.Y -= Node.Rect!.Height;
		OnUpdate();
	}

	protected override void OnUpdate()
	{
		time += Clock.RealDelta;
		// The skill's name flies across the screen while t grows from -1 to 1. It moves slowest in the middle of the screen, at 0.
		var t = Math.Clamp(time / Duration * 2 - 1, -1, 1);
		Node.LocalPosition = centrePosition + new Vector3(Distance * MathF.Pow(t, 5), 0, 0);
		Get<CanvasGroup>()!.Alpha = Math.Clamp((1 - MathF.Abs(t)) * 4, 0, 1);
	}
}
