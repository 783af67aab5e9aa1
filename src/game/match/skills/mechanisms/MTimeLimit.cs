using Zt4Proto;

namespace ZT4.Client;

/// <summary>Tells the skill after some logic time that its time is up.</summary>
public sealed class MTimeLimit : MUpdateSelfData
{
	/// <summary>Logic milliseconds after which it looks again whether the shot is over for which a career task has lent the skill.</summary>
	const uint CheckInterval = 200;

	LogicFrameTask? end;

	public override void Apply()
	{
		base.Apply();
		if (GetConig<uint>("TimeDuration") is > 0 and var duration)
			EndAfter(duration);
	}

	void EndAfter(uint duration)
	{
		end = new() { Duration = duration, Task = OnTimeout };
		LogicTickTaskManager.Instance.AddTask(end);
	}

	void OnTimeout()
	{
		if (Game.Instance.GameType == GAME_TYPE.GAME_PVE && Ball.GetBall() is { BallResult: BallResult.Unknow })
			EndAfter(CheckInterval);
		else
			Game.Instance.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgSkillTimeOut));
	}

	public override void Revert()
	{
		base.Revert();
		// Else it would end a skill of the next round.
		if (end != null)
			LogicTickTaskManager.Instance.CancelTask(end);
		end = null;
	}
}
