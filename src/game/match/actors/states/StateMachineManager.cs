using Engine;
using Google.Protobuf;

namespace ZT4.Client;

/// <summary>
/// The state machine of a player. Its main state is either shooting or goalkeeping, depending on the player's role in the round.
/// </summary>
public sealed class StateMachineManager : MonoBase
{
	readonly Dictionary<PlayerStateEnum, PlayerState> psEnumToState = [];
	readonly List<PlayerState> playerStates = [];
	PlayerState? currentState;

	[NoCopy]
	public Player OwnerPlayer { get; set; } = null!;

	public bool IsRunning => currentState != null;

	protected override void OnStarted() => Initial();

	/// <summary>
	/// Creates all states that the player can be in, such as shooting or diving. Call this again when the player's model changes. This doesn't
	/// interrupt the player's current state.
	/// </summary>
	public void Initial()
	{
		OwnerPlayer = Node.Get<Player>()!;
		psEnumToState.Clear();
		playerStates.Clear();
		playerStates.AddRange(States());
		foreach (var state in playerStates)
		{
			state.StateMachineManager = this;
			state.StateEnumToState = psEnumToState;
			psEnumToState.Add(state.GetPlayerStateEnum(), state);
		}
	}

	static PlayerState[] States() =>
	[
		new PS_Shooting(), new PST_ST_Ready(), new PST_ST_WaitCmd(), Archive.GetShootVersion() is 6 or 7 ? new PST_ST_Shoot() : new PST_ST_Shoot1(),
		new PS_GKeeping(), new PS_GK_Ready(), new PS_GK_Diving(), new PST_GK_DivingTakeoff(), new PST_GK_DivingFly(), new PST_GK_DivingLanding(),
		new PS_GK_Returning(),
	];

	public PlayerState? GetPlayerState(PlayerStateEnum stateEnum) => psEnumToState.GetValueOrDefault(stateEnum);

	/// <summary>Leaves the player's current state and enters the given one, even if it's the same. Unknown states are ignored.</summary>
	public void RequestState(PlayerStateEnum playStateEnum, StateMachieParas? paras)
	{
		if (GetPlayerState(playStateEnum) is not { } next)
			return;
		currentState?.OnExit();
		currentState = next;
		next.OnEnter(paras);
	}

	/// <summary>Puts the player into the shooting or the goalkeeping state at the start of a round, depending on their role.</summary>
	public void StartPlayerStateMachine()
	{
		ResetStateMachineState(true);
		RequestState(OwnerPlayer.IsKeeper ? PlayerStateEnum.PST_GKeeping : PlayerStateEnum.PST_Shooting, null);
	}

	public void ResetStateMachineState(bool gotoReady)
	{
		currentState?.OnExit();
		currentState = null;
		if (playerStates.Count == 0)
			Initial();
		foreach (var state in playerStates)
			state.CurrentStateProgress = PlayerState.StateProgress.inactive;
		OwnerPlayer.AnimToStart();
		if (gotoReady)
			OwnerPlayer.SetAnimationClip(OwnerPlayer.IsKeeper ? AnimationId.GkReady : AnimationId.ShooterReady);
	}

	public void Stop()
	{
		currentState?.OnExit();
		currentState = null;
	}

	public void RecevieMessage(IMessage msg) => currentState?.OnMessage(msg);

	public override void OnFixedUpdate() => currentState?.OnFixedUpdate();

	public override void OnRenderUpdate() => currentState?.OnRenderUpdate();
}
