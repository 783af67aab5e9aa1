using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Who leaves ends the match at once, and the ball of the other one may still fly.
partial class Game
{
	/// <summary>Seconds, of a ball in flight and of the moment after it.</summary>
	const float LongestFlight = 3, MomentAfter = 0.8f;

	static bool BallFlies => ViewManager.Instance.CurrentViewID == ViewID.GameView7
		&& Ball.GetBall() is { BallState: BallState.Flying, BallResult: BallResult.Unknow };

	/// <returns>True when the match's end is told only after the ball has come to its own.</returns>
	bool WaitsForBall(IMessage message)
	{
		if (message is not (YouWinMsg or YouLoseMsg) || !BallFlies)
			return false;

		MonoHelper.StartRoutine(TellLater(message));
		return true;
	}

	IEnumerator TellLater(IMessage message)
	{
		for (var end = Clock.Now + LongestFlight; BallFlies && Clock.Now < end;)
			yield return null;
		yield return Wait.Seconds(MomentAfter);
		if (ViewManager.Instance.CurrentViewID == ViewID.GameView7)
			DispatchMsg(message);
	}
}
