/*
 * Uses skills on a Pitch and checks what they do to the players, the ball, the settings and the
 * visual effects. A test starts a round, calls UseAbility for one side, steps a fixed number of
 * frames, often shoots, and then looks at the result. The frame counts decide which moment is
 * checked, so they depend on the timing of the throws, dives and animations. Skills, entities and
 * settings live in singletons, which is why tests that loop over several skills release each one
 * before the next round starts.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Engine;
using Zt4Proto;
using ZT4.Client;

namespace Tests;

public sealed class SkillTests : IDisposable
{
	readonly Pitch pitch = new();

	static SkillManager Skills => SkillManager.Instance;

	public void Dispose() => pitch.Dispose();

	void RunFrames(int frames)
	{
		for (var i = 0; i < frames; i++)
			pitch.Step();
	}

	/// <summary>
	/// Aims from the ball's current position at a point in the goal plane, so the ball must already
	/// lie where the shot should start. CalSpeedByTime turns the distance, the flight time of 900
	/// and the shooter's gravity into a velocity. Speed is 1 because Direction carries the whole
	/// velocity, not just a unit vector.
	/// </summary>
	void Shoot(float side = 150, float height = 90)
	{
		var toTarget = new Vector3(Goal.GetGoal()!.GetPlaneX(), side, height) - pitch.Ball.GetPosition();
		var velocity = AITool.CalSpeedByTime(toTarget, 900, Player.GetShooterConfig<float>("BallGravity"), 0);
		SShootingParams shot = new() { Speed = 1, Strength = 0.5f, Direction = { velocity.X, velocity.Y, velocity.Z } };
		Pitch.Command(new SyncShootingCmdMsg { BallParams = shot });
	}

	/// <summary>Returns everything that a skill can change and has to restore.</summary>
	static Dictionary<string, object> GetState()
	{
		var config = GameConfigurations.Instance;
		Dictionary<string, object> state = [];
		// Only IConvertible values such as numbers and strings are recorded, because two snapshots
		// can compare them by value.
		foreach (var (side, values) in new[] { ("mine", config.GetMyParameters()), ("opponent's", config.GetOppParameters()) })
			foreach (var (key, value) in values)
				if (value is IConvertible)
					state[$"{side} {key}"] = value;
		foreach (var (type, entity) in EntityManager.Instance)
			state[$"entity {type}"] = (entity.Node.LocalScale, entity.IsKinematic);
		foreach (var name in new[] { "MyPlayer.Bip01LHand", "MyPlayer.Bip01RHand", "DummyGoalNet", "myplayer" })
			state[name] = Dummys.Instance.GetDummyByStr(name, true)!.LocalScale;
		state["time scale"] = Clock.Scale;
		// One-shot effects are left out, as they may still be fading when the skill is already
		// over. Only a looping effect that stays active counts as left behind.
		state["effects"] = string.Join(' ', World.All<Particles>().Where(static p => p.Active && p.Loop == true).Select(static p => p.Node.Name));
		return state;
	}

	[Fact]
	public void The_names_of_two_skills_used_at_the_same_time_are_shown_in_separate_rows()
	{
		Skills.CheckData();
		pitch.StartRound(iKeep: false);
		// ShakeCamera is the call that makes the name of a skill appear here. Distinct heights of
		// the two name objects mean that the rows don't overlap exactly.
		Skills.ShakeCamera(Skills.allSkills[0]);
		Skills.ShakeCamera(Skills.allSkills[1]);

		Assert.Equal(2, World.All<SkillNameAni>().Select(static name => name.Node.LocalPosition.Y).Distinct().Count());
	}

	[Theory]
	[InlineData(SkillUser.MyPlayer)]
	[InlineData(SkillUser.OppPlayer)]
	public void Every_skill_has_an_effect_that_is_undone_when_the_skill_ends(SkillUser user)
	{
		Skills.CheckData();
		// Changes to these settings alone don't count as an effect of the skill, but they must
		// still be restored at the end. Names of zero length are removed because Contains would
		// find them in every difference, and no skill would then seem to have an effect.
		var settings = GameConfigurations.Instance.GetSectionAllKeys("Skill Mechanism Paras").FindAll(static k => k.Length > 0);
		List<string> faults = [];
		foreach (var skill in Skills.allSkills)
		{
			// The first comparison is evaluated before the second, so the user always gets the
			// role that the skill is for. With a keeper skill, iKeep is true for MyPlayer and
			// false for OppPlayer; with any other skill it is the other way round.
			pitch.StartRound(iKeep: skill.SkillType == SkillType.KeepSkill == (user == SkillUser.MyPlayer));
			RunFrames(5);
			// This snapshot serves twice: differences while the skill runs prove an effect, and
			// differences after its release are leftovers.
			var before = GetState();
			Skills.UseAbility(skill.SkillID, skill.MaxLevel, user);
			RunFrames(40);
			var hadEffect = HasEffect();
			Shoot();
			for (var i = 0; i < 60; i++)
			{
				pitch.Step();
				// The result is accumulated in every frame, since an effect may be visible only
				// for a short part of the shot.
				hadEffect |= HasEffect();
			}
			if (!hadEffect)
				faults.Add($"{skill.CName} does nothing");
			// The skill gets 30 frames after its release to put everything back before the
			// leftovers are collected.
			Skills.ReleaseSkill();
			RunFrames(30);
			faults.AddRange(Differences(before).Select(d => $"{skill.CName} leaves {d}"));

			bool HasEffect() => Differences(before).Exists(d => !settings.Exists(d.Contains));
		}
		Nothing.In(faults.Concat(pitch.Errors));

		static List<string> Differences(Dictionary<string, object> before)
		{
			// The keys of both snapshots are combined, so an entity that appeared or vanished also
			// counts as a difference. Its missing value is null and shows up as nothing on one
			// side of the arrow.
			var now = GetState();
			return [.. before.Keys.Union(now.Keys).Where(k => !Equals(before.GetValueOrDefault(k), now.GetValueOrDefault(k)))
				.Select(k => $"{k} {before.GetValueOrDefault(k)} -> {now.GetValueOrDefault(k)}")];
		}
	}

	[Theory]
	[InlineData(SkillUser.MyPlayer)]
	[InlineData(SkillUser.OppPlayer)]
	public void Every_skill_plays_the_animation_from_the_skill_table(SkillUser user)
	{
		List<string> faults = [];
		foreach (var row in ReadExcel.Rows("DataDesign/Skill_EffectInst").Where(static r => r.Int("type") == (int)MechanismType.MPlayAnimation))
		{
			// Finds the value assigned to a quoted key: for animationTarget, the text
			// "animationTarget"]="MyPlayer" gives MyPlayer. If the key is missing, the result is
			// empty and Enum.Parse throws, which fails the test.
			string Setting(string name) => Regex.Match(row.Text("expression"), $"\"{name}\"\\]=\"(\\w+)\"").Groups[1].Value;
			var (target, clip) = (Enum.Parse<Etype>(Setting("animationTarget")),
				Entity.AnimationIdToName(Enum.Parse<AnimationId>(Setting("animationName"))));
			// The table names the targets from the point of view of MyPlayer, so the two players
			// change places when the opponent uses the skill. Other targets stay the same.
			if (user == SkillUser.OppPlayer)
				target = target switch { Etype.MyPlayer => Etype.OppPlayer, Etype.OppPlayer => Etype.MyPlayer, _ => target };
			// The integer division drops the last two digits of the effect's ID: 1203 / 100 is
			// skill 12. New rows must follow this numbering, or the lookup finds the wrong skill
			// or none.
			var skill = Skills.GetSkillById(row.Int("id") / 100)!;
			pitch.StartRound(iKeep: skill.SkillType == SkillType.KeepSkill == (user == SkillUser.MyPlayer));
			Skills.UseAbility(skill.SkillID, 1, user);
			// The state is checked at once and then after each of up to 40 frames, so that a short
			// clip isn't missed.
			var plays = Plays();
			for (var i = 0; i < 40 && !plays; i++)
			{
				pitch.Step();
				plays = Plays();
			}
			if (!plays)
				faults.Add($"{skill.CName}: {target} never plays {clip}");
			Skills.ReleaseSkill();

			bool Plays() => EntityManager.Instance.GetEntity(target)?.Animator?.State == clip;
		}
		Nothing.In(faults);
	}

	[Theory]
	[InlineData(Dummys.DummyType.DummyBall1, SkillUser.MyPlayer, 3)]
	[InlineData(Dummys.DummyType.DummyBall3, SkillUser.MyPlayer, -3)]
	[InlineData(Dummys.DummyType.DummyBall10, SkillUser.MyPlayer, 0)]
	[InlineData(Dummys.DummyType.DummyBall5, SkillUser.OppPlayer, 0)]
	public void Objects_thrown_by_a_skill_also_hit_a_moving_keeper(Dummys.DummyType spot, SkillUser user, float step)
	{
		pitch.Ball.DummyType = spot;
		foreach (var skill in new[] { SkillName.Tomato, SkillName.Chain, SkillName.Hammer })
		{
			pitch.StartRound();
			var thrown = Skills.UseAbility((int)skill, 1, user)!;
			var target = user == SkillUser.MyPlayer ? pitch.Opponent : pitch.Me;
			for (var i = 0; i < 40; i++)
			{
				// The keeper is moved before each frame, so the thrown object has to follow its
				// target. A step of 3 adds up to 120 units over the 40 frames.
				target.SetPosition(target.GetPosition() + new Vector3(0, step, 0));
				pitch.Step();
			}
			Assert.True(HasHit(thrown), $"{skill} misses");
			Skills.ReleaseSkill();
		}
	}

	/// <summary>Whether the skill mechanisms that wait for a hit have finished.</summary>
	static bool HasHit(ZT4.Client.Skill thrown) => thrown.MechanismGroups[^1].IsOver;

	/// <summary>Only the dive's own animation reports that the keeper has landed, so the hammer must not interrupt it.</summary>
	/// <param name="framesIntoDive">
	/// How many frames after the start of the dive the hammer hits: during the take-off, in the air, or on the grass
	/// </param>
	[Theory]
	[InlineData(5)]
	[InlineData(20)]
	[InlineData(40)]
	public void A_keeper_who_is_hit_by_a_hammer_during_a_dive_still_lands(int framesIntoDive)
	{
		// The hammer is used 23 frames before frame 0, the planned moment of the hit, and the dive
		// starts framesIntoDive frames before it. With 5, the hammer is used at frame -23 and the
		// dive starts at -5; with 40, the dive comes first, at -40. The loop starts at -40, so a
		// larger value would never start the dive.
		const int ThrowFrames = 23;
		pitch.StartRound();
		SGKeepingParams jump = new() { Velocity = { 0, 0, 0 }, Direction = { 0, 0, 0 }, Touch = { 0, 0 } };
		// The two out results aren't needed. The test passes in jump with zeros already in its
		// lists, and the same object is later sent as the dive command.
		pitch.Opponent.GetDiveParams2(new(3000, 250, 120), jump, out _, out _);
		ZT4.Client.Skill? hammer = null;
		for (var frame = -40; frame < 80; frame++)
		{
			if (frame == -ThrowFrames)
				hammer = Skills.UseAbility((int)SkillName.Hammer, 1, SkillUser.MyPlayer);
			if (frame == -framesIntoDive)
				Pitch.Command(new SyncGKeepingCmdMsg { KeepParams = jump });
			pitch.Step();
		}
		Assert.True(HasHit(hammer!));
		Assert.Equal(PlayerState.StateProgress.completed,
			pitch.Opponent.StateMachine.GetPlayerState(PlayerStateEnum.PST_GK_DivingLanding)!.CurrentStateProgress);
	}

	[Fact]
	public void A_tomato_hit_is_only_reported_to_the_skill_that_threw_the_tomato()
	{
		pitch.StartRound();
		var mine = Skills.UseAbility((int)SkillName.Tomato, 1, SkillUser.MyPlayer)!;
		RunFrames(10);
		var theirs = Skills.UseAbility((int)SkillName.Tomato, 1, SkillUser.OppPlayer)!;
		// My tomato has a lead of 10 frames. The loop stops in the frame in which it hits, when
		// the opponent's tomato must still be on its way; a hit reported to both skills would show
		// up here.
		for (var i = 0; i < 40 && !HasHit(mine); i++)
			pitch.Step();
		Assert.Equal((true, false), (HasHit(mine), HasHit(theirs)));
		RunFrames(20);
		Assert.True(HasHit(theirs));
	}

	[Theory]
	[InlineData(SkillUser.MyPlayer)]
	[InlineData(SkillUser.OppPlayer)]
	public void Hitting_the_keeper_with_a_tomato_does_not_change_the_keepers_size(SkillUser user)
	{
		var isMySkill = user == SkillUser.MyPlayer;
		pitch.StartRound(iKeep: isMySkill);
		Skills.UseAbility((int)SkillName.Tomato, 1, user);
		RunFrames(60);
		// The sizes are read while the skill is still active, but compared only after its release,
		// so that a failed comparison doesn't leave the skill running.
		var sizes = (Player.GetKeeper()!.GetModel()!.LocalScale, PlayerColliderHelper.Instacne!.Scale);
		Skills.ReleaseSkill();
		Assert.Equal((Vector3.One, Vector3.One), sizes);
	}

	/// <summary>
	/// An empty collider name matches all colliders of the keeper, while "hand" limits the check to
	/// colliders with that word in their name, in upper or lower case.
	/// </summary>
	[Theory]
	[InlineData(SkillName.BigMan, SkillUser.MyPlayer, "")]
	[InlineData(SkillName.BigMan, SkillUser.OppPlayer, "")]
	[InlineData((SkillName)22, SkillUser.MyPlayer, "hand")]
	[InlineData((SkillName)22, SkillUser.OppPlayer, "hand")]
	public void A_skill_that_enlarges_the_keeper_also_enlarges_their_colliders(SkillName skill, SkillUser user, string colliderName)
	{
		var keeper = user == SkillUser.MyPlayer ? pitch.Me : pitch.Opponent;
		pitch.StartRound(iKeep: user == SkillUser.MyPlayer);
		RunFrames(5);
		var before = Sizes();
		// Without this check, a name that matches no collider would let the test pass, because
		// Assert.All accepts an empty sequence.
		Assert.NotEmpty(before);
		Skills.UseAbility((int)skill, 5, user);
		RunFrames(5);

		// Zip pairs the colliders by position, so GetAllBoxColliders must return them in the same
		// order both times. Each one has to grow by more than 5%.
		Assert.All(before.Zip(Sizes()), static pair => Assert.True(pair.Second > pair.First * 1.05f));

		List<float> Sizes() =>
			[.. keeper.GetAllBoxColliders().Where(b => b.Name.Contains(colliderName, StringComparison.OrdinalIgnoreCase))
				.Select(static b => b.Extends.X)];
	}

	[Fact]
	public void Pitch_invaders_run_from_side_to_side_in_front_of_the_goal()
	{
		pitch.StartRound();
		RunFrames(5);
		Skills.UseAbility((int)SkillName.Streaker, 1, SkillUser.OppPlayer);
		RunFrames(30);
		var fan = World.All<Streaker>().First();
		// ToList runs the 450 frames exactly once. Without it, Min and Max would each run the
		// query again and step the pitch further.
		var places = Enumerable.Range(0, 15 * 30).Select(_ =>
		{
			pitch.Step();
			return fan.GetPosition().Y;
		}).ToList();

		Assert.True(places.Min() is < -50 and > -1000 && places.Max() is > 50 and < 1000, $"from {places.Min()} to {places.Max()}");
	}

	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void Only_the_ghost_ball_skill_lets_the_ball_fly_through_a_wall_of_players(bool isGhostBall)
	{
		pitch.StartRound();
		RunFrames(5);
		Skills.UseAbility((int)SkillName.PlayerWall, 1, SkillUser.OppPlayer);
		if (isGhostBall)
			Skills.UseAbility(19, 1, SkillUser.MyPlayer);
		RunFrames(40);
		var (ball, wall) = (pitch.Ball.GetPosition(), EntityManager.Instance.GetEntity(Etype.PlayerWall1)!.GetPosition());
		// Extends the line from the ball through the wall to the goal plane. With the ball at X
		// 1000 and Y 0, the wall at X 1500 and Y 30 and the goal plane at X 3000, the shot aims at
		// Y 30 * 2000 / 500 = 120. The wall must not have the same X as the ball.
		Shoot(ball.Y + (wall.Y - ball.Y) * (Goal.GetGoal()!.GetPlaneX() - ball.X) / (wall.X - ball.X));
		RunFrames(45);

		Assert.Equal(isGhostBall, pitch.Ball.GetPosition().X > wall.X + 100);
	}

	[Fact]
	public void Fake_balls_do_not_affect_the_real_ball()
	{
		Vector3 FinalBallPosition(bool decoys)
		{
			// The opponent returns to the same spot before each run, so that both shots start
			// under equal conditions and their results can be compared exactly.
			pitch.Opponent.SetPosition(0, 0, 0);
			pitch.StartRound();
			if (decoys)
				Skills.UseAbility((int)SkillName.FakeBall, 5, SkillUser.MyPlayer);
			RunFrames(5);
			Shoot();
			for (var i = 0; i < 90 && pitch.Ball.GetPosition().X < Goal.GetGoal()!.GetPlaneX() - 200; i++)
				pitch.Step();
			return pitch.Ball.GetPosition();
		}

		// The shot without decoys comes first, because the skill of the second run stays active
		// and its fake balls are examined below.
		var alone = FinalBallPosition(decoys: false);
		Assert.Equal(alone, FinalBallPosition(decoys: true));
		var decoys = World.All<ThrowItem>().Where(static d => d.Node.ActiveInTree).ToList();
		Assert.Equal(3, decoys.Select(static d => d.GetPosition()).Distinct().Count());
		// The real ball ended at the same place in both runs, so alone also tells how far each
		// fake ball is to the side of it.
		Assert.All(decoys, d => Assert.True(MathF.Abs(d.GetPosition().Y - alone.Y) > 50));
		Assert.NotEqual(Vector4.Zero, ThrowItem.fakeBallTarget);
		Skills.ReleaseSkill();
		Assert.Equal(Vector4.Zero, ThrowItem.fakeBallTarget);
	}

	[Fact]
	public void Visual_effects_do_not_reveal_the_real_ball_among_fake_balls()
	{
		pitch.StartRound(iKeep: true);
		Skills.UseAbility((int)SkillName.FakeBall, 1, SkillUser.OppPlayer);
		RunFrames(5);
		Assert.True(Effects.Instance.GetParticleSystem(EffectID.Effect_BilocationBall)!.Node.ActiveInTree);

		Shoot();
		RunFrames(45);
		// The skill hasn't been released at this point, so the shot itself must have ended the
		// effect.
		Assert.False(Effects.Instance.GetParticleSystem(EffectID.Effect_BilocationBall)!.Node.ActiveInTree);
	}

	[Fact]
	public void Fake_balls_fly_the_same_way_when_the_same_shot_is_repeated()
	{
		List<Vector3> Ends()
		{
			pitch.StartRound();
			Skills.UseAbility((int)SkillName.FakeBall, 5, SkillUser.MyPlayer);
			RunFrames(5);
			Shoot();
			RunFrames(150);
			// Sorting makes the two runs comparable, whatever order World.All returns the balls
			// in.
			List<Vector3> ends = [.. World.All<ThrowItem>().Where(static d => d.Node.ActiveInTree).Select(static d => d.GetPosition())
				.OrderBy(static at => at.X).ThenBy(static at => at.Y)];
			Skills.ReleaseSkill();
			return ends;
		}

		var first = Ends();
		Assert.Equal(3, first.Count);
		Assert.All(first, static end => Assert.InRange(end.X, 0, Goal.GetGoal()!.GetPlaneX() + 400));
		Assert.Equal(first, Ends());
	}

	[Theory]
	[InlineData(SkillName.BreakShoe, "Att_LeapingScale")]
	[InlineData(SkillName.Chain, "KeeperMoveStep")]
	[InlineData(SkillName.Chain, "KeeperMoveSpeed")]
	public void A_skill_used_by_the_keeper_does_not_cancel_the_shooters_skill(SkillName skill, string settingName)
	{
		pitch.StartRound();
		var before = Player.GetOppConfig<float>(settingName);
		Skills.UseAbility((int)skill, 5, SkillUser.MyPlayer);
		RunFrames(40);
		var after = Player.GetOppConfig<float>(settingName);
		// Makes sure that the first skill is in force. Otherwise, an unchanged setting after the
		// second skill would prove nothing.
		Assert.True(after < before * 0.9f);

		Skills.UseAbility((int)SkillName.PlayerWall, 1, SkillUser.OppPlayer);
		Assert.Equal(after, Player.GetOppConfig<float>(settingName));
	}

	[Fact]
	public void If_both_players_use_the_same_skill_each_one_has_their_own_skill_level()
	{
		pitch.StartRound();
		var mine = Skills.UseAbility((int)SkillName.EnergyBar, 5, SkillUser.MyPlayer)!;
		var theirs = Skills.UseAbility((int)SkillName.EnergyBar, 1, SkillUser.OppPlayer)!;
		Assert.Equal((5, 1), (mine.SkillLevel, theirs.SkillLevel));
		// The third argument is a tolerance: a difference from 9 to 15 is accepted.
		Assert.Equal(12, Player.GetMyConfig<float>("Stat_Power") - Player.GetOppConfig<float>("Stat_Power"), 3f);
	}

	/// <summary>The second drink starts while the player is still holding the first one.</summary>
	[Theory]
	[InlineData(SkillName.EnergyBar, SkillName.EnergyDrink, SkillUser.MyPlayer)]
	[InlineData(SkillName.EnergyDrink, SkillName.EnergyBar, SkillUser.OppPlayer)]
	public void A_player_who_uses_two_drink_skills_in_a_row_ends_up_with_empty_hands(SkillName first, SkillName second, SkillUser user)
	{
		pitch.StartRound();
		var player = user == SkillUser.MyPlayer ? pitch.Me : pitch.Opponent;
		Skills.UseAbility((int)first, 1, user);
		RunFrames(15);
		Skills.UseAbility((int)second, 1, user);
		RunFrames(1);
		Assert.Contains(HeldDrinks(), static name => name == "drink");
		RunFrames(150);
		Assert.Empty(HeldDrinks());
		Assert.Equal(player.IsKeeper ? AnimationId.GkReady : AnimationId.ShooterReady, player.CurrentAnimationId);

		// Hidden nodes are ignored, so a drink may stay attached to the player as long as it is
		// inactive.
		List<string> HeldDrinks() => [.. player.Node.Tree()
			.Where(static n => n is { ActiveInTree: true, Name: "drink" or "energybar" }).Select(static n => n.Name)];
	}

	[Fact]
	public void A_skill_that_is_used_again_is_not_ended_by_its_old_timer()
	{
		pitch.StartRound();
		Skills.UseAbility((int)SkillName.Smoke, 1, SkillUser.MyPlayer);
		RunFrames(20);
		Skills.ReleaseSkill();
		// The second use comes 20 frames after the first. If the first timer survived the release,
		// it would run out during the wait below and end the new smoke too early.
		Skills.UseAbility((int)SkillName.Smoke, 5, SkillUser.MyPlayer);
		// Wait for more than four seconds, the duration of the first skill's smoke.
		RunFrames(130);
		Assert.Contains(World.All<Particles>(), static p => p.Active && p.Node.Name == nameof(EffectID.Effect_NinjaSmokeShell));
	}

	[Fact]
	public void The_smoke_skill_uses_fewer_particles_on_a_computer_with_little_memory()
	{
		var real = Device.MemoryMegabytes;
		Device.MemoryMegabytes = 2000;
		pitch.StartRound();
		Skills.UseAbility((int)SkillName.Smoke, 5, SkillUser.MyPlayer);
		// The real value is restored before the first assertion, because Device is shared and a
		// failure must not leave the low value to other tests.
		Device.MemoryMegabytes = real;
		var smoke = World.All<Particles>().Single(static p => p.Active && p.Node.Name == nameof(EffectID.Effect_NinjaSmokeShell));
		// Only the smoke is stepped, not the pitch. After 1.7 seconds in total it must have
		// reached its limit of 10 particles and stay there.
		smoke.Step(0.2f);
		Assert.InRange(smoke.Count, 1, 10);
		smoke.Step(1.5f);
		Assert.Equal(10, smoke.Count);
	}
}
