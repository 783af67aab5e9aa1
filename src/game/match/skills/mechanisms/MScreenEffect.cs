/*
 * Spawns the configured prefab and passes the skill's level and user to its IUIEffect, which
 * decides what to show.
 */
using Engine;

namespace ZT4.Client;

/// <summary>Shows an effect on the local player's screen.</summary>
public sealed class MScreenEffect : MechanismBase
{
	const string uiEffectBaseDir = "SkillPrefabs/UIEffects/";

	IUIEffect? uiEffect;
	Node? effectNode;

	public override void Apply()
	{
		base.Apply();
		Cancel();
		if (GetText("UiEffectName") is not { Length: > 0 } name || Assets.Spawn(uiEffectBaseDir + name) is not { } created)
			return;
		(effectNode, uiEffect) = (created, created.Get<IUIEffect>());
		uiEffect?.ApplyEffect(belongedSkill.SkillLevel, belongedSkill.SkillUser);
	}

	public override void Revert()
	{
		if (!IsOver)
			return;
		IsOver = false;
		Cancel();
	}

	void Cancel()
	{
		// Cancel before destroying the node: TomatoEffect, for example, spawns its stains under
		// the canvas, so they wouldn't disappear with it.
		uiEffect?.CancelEffect();
		effectNode.Live()?.Destroy();
		(effectNode, uiEffect) = (null, null);
	}
}
