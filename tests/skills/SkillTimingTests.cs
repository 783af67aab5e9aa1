using Engine;
using Google.Protobuf;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public sealed class SkillTimingTests : IDisposable
{
	readonly GameUnderTest game = new("skill-timing");

	/// <summary>How often the player has used the skill in the current attempt.</summary>
	int useCount;

	static PVEServer Career => PVEServer.Instance;

	public void Dispose() => game.Dispose();

	/// <summary>
	/// Uses each skill before the shot and in each frame of the run-up, until its button disappears. An Energy bar used to replace the
	/// animation of the kick, so that no more balls came.
	/// </summary>
	[Fact]
	public void Every_skill_works_in_every_kind_of_career_task_until_the_ball_is_kicked()
	{
		game.Register("Ana");
		game.SetProgress(fans: 2000, levelsWon: 0, energy: 50);
		game.RestartWith(player =>
		{
			foreach (var id in game.Server.World.Catalogues.Skills.Skills.Keys)
				player.Skills[id] = new() { SkillId = id, SkillLevel = 3, OwnedCount = 1000 };
		});
		game.StartCareer();

		List<string> faults = [];
		foreach (var task in CareerSteps.OneTaskOfEachKind())
			foreach (var skill in SkillManager.Instance.allSkills.FindAll(skill => IsUsable(skill, task)))
				for (var skillFrame = -1; ; skillFrame++)
				{
					useCount = 0;
					if (Play(task, (uint)skill.SkillID, skillFrame) is { } fault)
						faults.Add($"{task.baseNum}-{task.subNum}, {skill.CName}, frame {skillFrame}: {fault}");
					else if (useCount == 0 && skillFrame < 0)
						faults.Add($"{task.baseNum}-{task.subNum}, {skill.CName}: no button");
					if (useCount == 0)
						break;
				}
		Nothing.In(faults.Concat(game.Errors));
	}

	/// <summary>Whether the player can use a skill in a task. Some tasks use a skill automatically, which disables its button.</summary>
	static bool IsUsable(ZT4.Client.Skill skill, PveLevelSetting task) => !skill.IsItemSKill && skill.SkillID != (int)SkillName.IgnoreWindBall
		&& skill.SkillID != task.data.Get<int>("id") && skill.TurnType != (task.mode == PveMode.Keeping ? 1 : 2);

	/// <summary>Plays a career task, and uses a skill if its button is visible at the given moment.</summary>
	/// <param name="skillFrame">How many frames after the start of the run-up to use the skill, or -1 for before the swipe</param>
	/// <returns>What went wrong, or null</returns>
	string? Play(PveLevelSetting task, uint skill, int skillFrame)
	{
		var slot = SkillManager.Instance.GetGrooves()[0]!;
		(slot.ShootSkillId, slot.KeepSkillId) = (skill, skill);
		game.StartTask(task);
		game.Wait(0.3);
		if (skillFrame < 0)
			UseSkill(skill);
		var shot = Player.GetShooter()!.StateMachine.GetPlayerState(PlayerStateEnum.PST_ST_Shoot)!;
		if (!PlayUntil(() => shot.CurrentStateProgress == PlayerState.StateProgress.active, 8))
			return "no shot";

		for (var frame = 0; frame < skillFrame; frame++)
			game.Frame();
		if (skillFrame >= 0)
			UseSkill(skill);
		if (useCount > 0 && !PlayUntil(() => SkillManager.Instance.IsUsingSkill((SkillName)skill), 0.2f))
			return "no effect";
		var ball = Ball.GetBall();
		if (useCount == 0 || PlayUntil(() => Ball.GetBall() != ball || Career.LevelFinished, 5))
			return null;
		return task.IsSeries ? "no more balls" : "no result";
	}

	void UseSkill(uint skill)
	{
		if (!game.CanTap("SkillButton"))
			return;
		Game.Instance.HookMsg += CountUse;
		game.TapSkillButton((SkillName)skill);
		Game.Instance.HookMsg -= CountUse;

		void CountUse(IMessage message) => useCount += message is UseSkillMsg use && use.SkillId == skill ? 1 : 0;
	}

	/// <summary>Shoots or dives until a condition is met. Returns false if this takes too long.</summary>
	bool PlayUntil(Func<bool> condition, float seconds)
	{
		for (var end = Clock.Now + seconds; !condition(); game.Frame())
			if (Clock.Now > end)
				return false;
			else if (Game.Instance.GameMode == E_GAME_MODE.EGM_GOALKEEPING)
				game.TryDive();
			else if (Player.GetShooter()!.haveOperateChance)
				game.Swipe(0.1, new(640, 141), new(640, 455));
		return true;
	}
}
