using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Plays an animation of a player or an object.</summary>
public sealed class MPlayAnimation : MechanismBase
{
	const string DrinkClip = "player_use_drink";

	/// <summary>How long a player takes to return to their normal pose, as a share of that pose's animation.</summary>
	const float ReturnTime = 0.2f;

	AnimationId preAnimationId;
	Entity? entity;
	Action? onRevert;

	/// <summary>Whether the drink takes effect without its animation, because the player is diving or shooting.</summary>
	bool skipsDrinkAnimation;

	public override void Apply()
	{
		base.Apply();
		if (!Enum.TryParse<Etype>(FixSkillPrefix(GetText("animationTarget")), true, out var type)
			|| EntityManager.Instance.GetEntity(type).Live() is not { } found
			|| !Enum.TryParse<AnimationId>(GetText("animationName"), true, out var id))
			return;
		if (IsBusy(found))
		{
			skipsDrinkAnimation = id == AnimationId.PlayerUseDrink;
			return;
		}

		var isHideEntity = GetConig<bool>("HideEntityAnimation");
		// When the skill ends, the player or object returns to its previous animation. An object that hasn't been animated before is reset to the
		// first frame of the skill's animation.
		(entity, preAnimationId) = (found, found.CurrentAniName.Length > 0 ? found.CurrentAnimationId : id);
		found.SetAnimationClip(id, true, 1, animationEvent =>
		{
			if (animationEvent.clipName == DrinkClip)
				EndDrink();
			if (isHideEntity && !found.Gone)
				found.Node.Active = false;
			// Change the animation only at the end of the logic frame. Otherwise, the animator would skip the callback of a second drink.
			if (found is Player player)
				LogicTickTaskManager.Instance.AddTask(new() { Task = () => ReturnToNormalPose(player, id) });
		}, true);
		if (id == AnimationId.ChainLock)
			LockFoot(found);
	}

	static void ReturnToNormalPose(Player player, AnimationId animation)
	{
		if (!player.Gone && player.CurrentAnimationId == animation)
			player.CrossFaceClip(player.IsKeeper ? AnimationId.GkReady : AnimationId.ShooterReady, ReturnTime);
	}

	/// <summary>
	/// Whether the entity is a player who is diving or shooting. Another animation would interrupt them: the keeper would never get up, and
	/// in a timed career task, no more balls would come after the shot.
	/// </summary>
	static bool IsBusy(Entity entity) => entity is Player player
		&& (player.IsKeeper ? !IsInState(player, PlayerStateEnum.PST_GK_Ready) : IsInState(player, PlayerStateEnum.PST_ST_Shoot));

	static bool IsInState(Player player, PlayerStateEnum state) =>
		player.StateMachine.GetPlayerState(state) is { CurrentStateProgress: PlayerState.StateProgress.active };

	// Starts the skill's next effects, unless the skill has already ended. Don't notify other skills: the opponent may have used a drink, too,
	// and may not have finished it yet.
	void EndDrink()
	{
		if (IsOver)
			belongedSkill.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgDrinkAnimationEnded));
	}

	/// <summary>Chains an iron ball to the keeper's foot.</summary>
	void LockFoot(Entity thrown)
	{
		if (thrown.Node.FindChildRecursive("ChainCopy") is not { } chain
			|| Player.GetKeeper()?.Node.FindChildRecursive("Bip01 R Foot") is not { } foot)
			return;
		const float WeightScale = 2;
		var (position, rotation, scale) = (chain.LocalPosition, chain.LocalRotation, chain.LocalScale);
		chain.LocalScale = scale * WeightScale;
		var weight = chain.GetOrAdd<DraggedWeight>();
		weight.Foot = foot;
		onRevert = () =>
		{
			if (chain.Gone)
				return;
			weight.Foot = null;
			(chain.LocalPosition, chain.LocalRotation, chain.LocalScale) = (position, rotation, scale);
		};
	}

	public override void OnFixedUpdate()
	{
		if (skipsDrinkAnimation)
		{
			skipsDrinkAnimation = false;
			EndDrink();
		}
		// The match itself updates the animations of the two players, so only update other entities here.
		if (entity.Live() is { } moving && moving.GetEntityType() is not (Etype.MyPlayer or Etype.OppPlayer))
			moving.UpdateAnimator(Time.DeltaTimeS);
	}

	public override void Revert()
	{
		if (!IsOver)
			return;
		IsOver = skipsDrinkAnimation = false;
		entity.Live()?.SetAnimationClip(preAnimationId);
		onRevert?.Invoke();
		(entity, onRevert) = (null, null);
	}
}
