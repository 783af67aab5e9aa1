/*
 * Spawns the referee when no live one is cached, then plays one random gesture for its fixed time
 * before returning him to idle.
 */
using System.Collections;
using Engine;

namespace ZT4.Client;

/// <summary>The referee and his gestures.</summary>
public sealed class JudgmentController : Singleton<JudgmentController>
{
	Node? judgment;

	/// <summary>A routine: one gesture, then he stands still again.</summary>
	public IEnumerator PlayJudgmentAnimation()
	{
		if (Game.Instance.IsInTutorial)
			yield break;
		judgment = judgment.Live() ?? Assets.Spawn("GamePlay/Judgment");
		if (judgment?.GetBelow<Animator>() is not { } animator)
			yield break;
		judgment.Active = true;
		// Rolls 0 to 10 pick Referee2 (11%), 11 to 55 Referee1 (45%), 56 to 99 Referee (44%).
		var (state, seconds) = Chance.Look.Next(100) switch { < 11 => ("Referee2", 7.833f), <= 55 => ("Referee1", 6.133f), _ => ("Referee", 6.133f) };
		animator.Play(state);
		yield return Wait.Seconds(seconds);
		animator.Play("idlemale_1");
	}
}
