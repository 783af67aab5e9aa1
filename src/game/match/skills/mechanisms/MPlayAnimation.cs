using Engine;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>Plays an animation of a player or an object.</summary>
public sealed class MPlayAnimation : MechanismBase
{
	const string DrinkClip = "player_use_drink";

	AnimationId preAnimationId;
	Entity? entity;
	Action? onRevert;

	public override void Apply()
	{
		base.Apply();
		if (!Enum.TryParse<Etype>(FixSkillPrefix(GetText("animationTarget")), true, out var type) || EntityManager.Instance.GetEntity(type).Live() is not { } found
			|| !Enum.TryParse<AnimationId>(GetText("animationName"), true, out var id) || IsDiving(found))
			return;

		var isHideEntity = GetConig<bool>("HideEntityAnimation");
		// When the skill ends, the player or object returns to its previous animation. An object that hasn't been animated before is reset to the
		// first frame of the skill's animation.
		(entity, preAnimationId) = (found, found.CurrentAniName.Length > 0 ? found.CurrentAnimationId : id);
		found.SetAnimationClip(id, true, 1, ended =>
		{
			// The player has finished the drink, so start the skill's next effects, unless the skill has already ended. Don't notify other skills:
			// the opponent may have used a drink, too, and may not have finished it yet.
			if (ended.clipName == DrinkClip && IsOver)
				belongedSkill.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgDrinkAnimationEnded));
			if (isHideEntity && !found.Gone)
				found.Node.Active = false;
		}, true);
		if (id == AnimationId.ChainLock)
			LockFoot(found);
	}

	/// <summary>
	/// Whether the entity is a keeper who is diving. Another animation would interrupt the dive, and the keeper would never land or get up.
	/// </summary>
	static bool IsDiving(Entity entity) => entity is Player { IsKeeper: true } keeper
		&& keeper.StateMachine.GetPlayerState(PlayerStateEnum.PST_GK_Ready) is not { CurrentStateProgress: PlayerState.StateProgress.active };

	/// <summary>Chains an iron ball to the keeper's foot.</summary>
	void LockFoot(Entity thrown)
	{
		if (thrown.Node.FindChildRecursive("ChainCopy") is not { } chain || Player.GetKeeper()?.Node.FindChildRecursive("Bip01 R Foot") is not { } foot)
			return;
		const float WeightScale = 2;
		var (place, turn, size) = (chain.LocalPosition, chain.LocalRotation, chain.LocalScale);
		chain.LocalScale = size * WeightScale;
		var weight = chain.GetOrAdd<DraggedWeight>();
		weight.Foot = foot;
		onRevert = () =>
		{
			if (chain.Gone)
				return;
			weight.Foot = null;
			(chain.LocalPosition, chain.LocalRotation, chain.LocalScale) = (place, turn, size);
		};
	}

	public override void OnFixedUpdate()
	{
		// The match itself updates the animations of the two players, so only update other entities here.
		if (entity.Live() is { } moving && moving.GetEntityType() is not (Etype.MyPlayer or Etype.OppPlayer))
			moving.UpdateAnimator(Time.DeltaTimeS);
	}

	public override void Revert()
	{
		if (!IsOver)
			return;
		IsOver = false;
		entity.Live()?.SetAnimationClip(preAnimationId);
		onRevert?.Invoke();
		(entity, onRevert) = (null, null);
	}
}
