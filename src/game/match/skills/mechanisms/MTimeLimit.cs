using Zt4Proto;

namespace ZT4.Client;

/// <summary>Tells the skill after some logic time that its time is up.</summary>
public sealed class MTimeLimit : MUpdateSelfData
{
	LogicFrameTask? end;

	public override void Apply()
	{
		base.Apply();
		if (GetConig<uint>("TimeDuration") is not (> 0 and var duration))
			return;
		end = new() { Duration = duration, Task = static () => Game.Instance.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgSkillTimeOut)) };
		LogicTickTaskManager.Instance.AddTask(end);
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
