using System.Collections;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Ends a match. The server can report the end while the ball is still in the air; the result is then shown after the shot.
partial class Game
{
	/// <summary>
	/// Stops everything that belongs to the match, including pending commands and skills. The caller decides which view comes next.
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
		VC_Fight.StopSongs();
	}

	/// <summary>Whether to ignore a message because its match is already over. Emojis are never ignored.</summary>
	bool IsOutdated(IMessage message) => Session.IsOver
		&& message is IGameCoreMessage and not EmojiMsg or StartShootingMsg or StartKeepingMsg or RoundFinishedMsg or WaitNextTurnMsg;

	/// <summary>The maximum delay of the match result while the ball is still in the air, in seconds.</summary>
	const float MaxFlightTime = 3;

	/// <summary>The pause between the end of the last shot and the match result, in seconds.</summary>
	const float PauseAfterShot = 0.8f;

	static bool IsBallFlying => ViewManager.Instance.CurrentViewID == ViewID.GameView7
		&& Ball.GetBall() is { BallState: BallState.Flying, BallResult: BallResult.Unknow };

	/// <returns>True if the message is the match result and will be dispatched after the current shot</returns>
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
