using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>A state of a player, such as shooting or diving. A state can have sub-states, of which one is active at a time.</summary>
public abstract class PlayerState
{
	public enum StateProgress { unoccupied, inactive, active, completed, user_progress }

	protected PlayerState? currentSubState { get; private set; }

	/// <summary>All states that this player can be in, such as shooting or diving, including sub-states.</summary>
	public Dictionary<PlayerStateEnum, PlayerState>? StateEnumToState { get; set; }

	public StateMachineManager StateMachineManager { get; set; } = null!;

	public virtual StateProgress CurrentStateProgress { get; set; }

	protected Player Player => StateMachineManager.OwnerPlayer;

	protected Ball? Ball => Ball.GetBall();

	protected Goal? GetGoal() => EntityManager.Instance.GetEntity(Etype.Goal) as Goal;

	public virtual PlayerStateEnum GetPlayerStateEnum() => PlayerStateEnum.None;

	public virtual void OnMessage(IMessage message) => currentSubState?.OnMessage(message);

	public virtual void OnEnter(StateMachieParas? paras) => CurrentStateProgress = StateProgress.active;

	/// <summary>
	/// Returns the sub-states of this player state, or null if it has none. For example, a dive consists of take-off, flight and landing.
	/// </summary>
	public virtual List<PlayerStateEnum>? GetSubStates() => null;

	public virtual void OnFixedUpdate()
	{
		if (GetSubStates() is { Count: > 0 })
			currentSubState?.OnFixedUpdate();
	}

	public virtual void OnRenderUpdate()
	{
		if (GetSubStates() is { Count: > 0 })
			currentSubState?.OnRenderUpdate();
	}

	public virtual void OnExit()
	{
		CurrentStateProgress = StateProgress.inactive;
		currentSubState?.OnExit();
	}

	/// <summary>Leaves the current sub-state and enters another one.</summary>
	public void RequestSubstate(PlayerStateEnum playerStateEnum, StateMachieParas? paras)
	{
		currentSubState?.OnExit();
		var next = StateEnumToState![playerStateEnum];
		next.OnEnter(paras);
		currentSubState = next;
	}
}
