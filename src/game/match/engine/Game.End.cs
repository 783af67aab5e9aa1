using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// A match ends here, whatever ends it. Who leaves ends it at once, and the ball of the other one may still fly.
partial class Game
{
	/// <summary>
	/// Won, lost, given up, left by the other one or broken off: all that belongs to the match ends with it, also what is still on
	/// its way. Where the player goes then is up to the caller.
	/// </summary>
	public void EndMatch()
	{
		Session.IsOver = true;
		RobotServerAgent.Instance.Reset();
		SkillManager.Instance.ReleaseSkill();
		GameConfigurations.Instance.RevertMyConfigToGlobal();
		GameConfigurations.Instance.RevertOppConfigToGlobal();
		LogicTickTaskManager.Instance.ClearAllTask();
		FrameManager.Instance.Reset();
		VC_Fight.EndChants();
	}

	/// <summary>The server or the other player has sent it before they knew that the match is over. A word about it is still welcome.</summary>
	bool IsOutdated(IMessage message) => Session.IsOver
		&& message is IGameCoreMessage and not EmojiMsg or StartShootingMsg or StartKeepingMsg or RoundFinishedMsg or WaitNextTurnMsg;

	/// <summary>Seconds, of a ball in flight and of the moment after it.</summary>
	const float MaxFlightTime = 3, PauseAfterShot = 0.8f;

	static bool IsBallFlying => ViewManager.Instance.CurrentViewID == ViewID.GameView7
		&& Ball.GetBall() is { BallState: BallState.Flying, BallResult: BallResult.Unknow };

	/// <returns>True when the match's end is told only after the ball has come to its own.</returns>
	bool DelayUntilShotEnds(IMessage message)
	{
		if (message is not (YouWinMsg or YouLoseMsg) || !IsBallFlying)
			return false;

		MonoHelper.StartRoutine(DispatchAfterShot(message));
		return true;
	}

	IEnumerator DispatchAfterShot(IMessage message)
	{
		for (var end = Clock.Now + MaxFlightTime; IsBallFlying && Clock.Now < end;)
			yield return null;
		yield return Wait.Seconds(PauseAfterShot);
		if (ViewManager.Instance.CurrentViewID == ViewID.GameView7)
			DispatchMsg(message);
	}
}
