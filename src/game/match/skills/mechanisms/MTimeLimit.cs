using Zt4Proto;

namespace ZT4.Client;

/// <summary>Ends a skill after a certain time.</summary>
public sealed class MTimeLimit : MUpdateSelfData
{
	/// <summary>
	/// The interval between two checks of whether the shot has been decided, in milliseconds. In career mode, a skill stays active until then,
	/// even if its time is up.
	/// </summary>
	const uint CheckInterval = 200;

	LogicFrameTask? timeoutTask;

	public override void Apply()
	{
		base.Apply();
		if (GetConig<uint>("TimeDuration") is > 0 and var duration)
			ScheduleTimeout(duration);
	}

	void ScheduleTimeout(uint duration)
	{
		timeoutTask = new() { Duration = duration, Task = OnTimeout };
		LogicTickTaskManager.Instance.AddTask(timeoutTask);
	}

	void OnTimeout()
	{
		if (Game.Instance.GameType == GAME_TYPE.GAME_PVE && Ball.GetBall() is { BallResult: BallResult.Unknow })
			ScheduleTimeout(CheckInterval);
		else
			Game.Instance.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgSkillTimeOut));
	}

	public override void Revert()
	{
		base.Revert();
		// Cancel the timer. Otherwise it could end a skill in the next round.
		if (timeoutTask != null)
			LogicTickTaskManager.Instance.CancelTask(timeoutTask);
		timeoutTask = null;
	}
}
