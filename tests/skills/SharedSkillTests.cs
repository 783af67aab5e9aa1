/*
 * Plays matches between two clients, Ana and Bob, and checks that both calculate and show the same
 * thing when skills are used. The condition given to Until or PlayUntil also does the work: it is
 * evaluated again and again, makes the players act, and returns true when the awaited state is
 * reached on both sides. Afterwards the tests compare what each client has recorded, such as
 * kicks, positions or frames.
 */
using Tests.Match;
using ZT4.Client;
using Zt4Proto;

namespace Tests;

public class SharedSkillTests
{
	[Fact]
	public void Both_clients_show_the_same_defensive_wall_and_the_same_shots()
	{
		using var clients = new IsolatedClients("Ana", "Bob") { FramesPerServerUpdate = 4 };
		// Members of dynamic variables are looked up at run time, so a renamed one is noticed only
		// when the test runs. Results are cast before they go into typed assertions.
		dynamic ana = clients[0], bob = clients[1];
		// The single & is deliberate: && would skip Bob's call for as long as Ana hasn't reached
		// the hub.
		clients.Until(() => clients[0].TryReachHub() & clients[1].TryReachHub(), "both hubs");
		ana.ChooseSkills();
		bob.ChooseSkills();
		ana.LookForOpponent();
		bob.LookForOpponent();
		clients.Until(() =>
		{
			ana.UseSkill();
			bob.UseSkill();
			ana.Play(1f, 230f);
			bob.Play(-1f, 300f);
			return ana.Kicks.Count >= 4 && bob.Kicks.Count >= 4;
		}, "two rounds", 200);

		// Two missing walls would also be equal, so empty positions are ruled out before the
		// comparison.
		Assert.All((List<string>)ana.WallPositions, w => Assert.NotEqual("", w));
		Assert.Equal((List<string>)ana.WallPositions, (List<string>)bob.WallPositions);
		Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
		Nothing.In((List<string>)ana.Errors);
		Nothing.In((List<string>)bob.Errors);
	}

	/// <summary>The players use their skills at a different moment in each round, from its start to the run-up.</summary>
	[Fact]
	public void Both_clients_calculate_the_same_result_with_every_skill()
	{
		using var clients = new IsolatedClients(60, rounds: 20, static (network, time) => new(network, time, 0.06), "Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		var (shooting, keeping) = (clients.SkillsFor(SkillType.ShootSkill), clients.SkillsFor(SkillType.KeepSkill));
		clients.StartMatchWith(shooting[0], keeping[0]);
		for (var round = 0; round < shooting.Length; round++)
		{
			// The keeper's skills start again from the first when there are more rounds than
			// skills for him.
			clients.Equip(shooting[round], keeping[round % keeping.Length]);
			// The frame moves on by 5 in each round: 10 in the first, 25 in the fourth. Both
			// variables belong to one round, so an earlier success can't count for a later pair of
			// skills.
			var (frame, wereActive) = ((uint)(10 + 5 * round), false);
			clients.Until(() =>
			{
				foreach (var client in new[] { ana, bob })
				{
					client.UseSkill(frame: frame);
					// The first value goes through -1, 0 and 1, and the second grows by 10 each
					// round. In the fifth round (round = 4) they are 0 and 270.
					client.Play(round % 3 - 1f, 230f + 10 * round);
				}
				// Remembers that both clients saw both skills at the same time, because the skills
				// may no longer be active when the round ends.
				wereActive |= ana.SeesBothSkills && bob.SeesBothSkills;
				// Both clients must have left the round, or the next Equip would come while one of
				// them is still playing it.
				return ana.Kicks.Count > round && bob.Kicks.Count > round && !ana.IsInRound && !bob.IsInRound;
			}, $"the end of a round with {shooting[round]}", 30);
			Assert.True(wereActive, $"{shooting[round]} and {keeping[round % keeping.Length]} weren't active on both clients.");
		}

		Assert.Equal((List<string>)ana.Kicks, (List<string>)bob.Kicks);
		Nothing.In(((List<string>)ana.Errors).Concat((List<string>)bob.Errors));
	}

	/// <summary>
	/// A hammer makes the keeper dive to the wrong side, so both clients must apply the hit in the same frame. On the keeper's client, the
	/// keeper has already grown when the throw arrives. On the other client, the keeper grows during the throw.
	/// </summary>
	[Fact]
	public void A_hammer_hits_the_keeper_in_the_same_frame_on_both_clients()
	{
		using var clients = new IsolatedClients(60, rounds: 3, static (network, time) => new(network, time, 0.08), "Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.StartMatchWith(SkillName.Hammer, SkillName.BigMan);
		clients.Until(() => clients[0].IsInRound && clients[1].IsInRound, "the match");
		clients.Until(() =>
		{
			// Each client is asked for its role, as either may be the first shooter. The shooter
			// throws at frame 20 and the keeper grows at frame 26.
			foreach (var client in new[] { ana, bob })
				client.UseSkill(frame: (bool)client.IsShooting ? 20u : 26u);
			return ana.HeadHitFrame > 0 && bob.HeadHitFrame > 0;
		}, "the blow in the first round", 5);

		Assert.Equal((uint)ana.HeadHitFrame, (uint)bob.HeadHitFrame);
	}

	/// <summary>Bob uses the same skill again in the repeated shot, which must not have any effect.</summary>
	[Fact]
	public void Both_clients_show_a_pitch_invader_in_the_same_place_when_a_shot_is_retaken()
	{
		using var clients = new IsolatedClients(60, rounds: 5, static (network, time) => new(network, time, 0.04), "Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.StartMatchWith(SkillName.PowerBall, SkillName.Streaker);
		// Bob's objection to a goal makes the clients disagree, which leads to the retake.
		bob.DeniesGoals = true;
		clients.PlayUntil(() =>
		{
			ana.UseSkill();
			bob.UseSkill();
			return ana.ShowsText("Top", "Retake!");
		}, "a goal on which the clients disagree");

		string? anas = null, bobs = null;
		clients.Until(() =>
		{
			bob.UseSkill();
			// The clients may reach frame 40 in different passes. Each position stays null until
			// it is known, and ??= then keeps the first value.
			anas ??= ana.StreakerPosition(40u);
			bobs ??= bob.StreakerPosition(40u);
			return anas != null && bobs != null;
		}, "the repeated shot", 15);
		Assert.NotEqual("", anas);
		Assert.Equal(anas, bobs);
	}

	/// <summary>After a reconnect, the client doesn't remember the active skills, but the player has already paid for them.</summary>
	[Theory]
	[InlineData(false)]
	[InlineData(true)]
	public void Skills_used_before_a_disconnect_are_active_again_when_the_shot_is_retaken(bool isShooterLost)
	{
		using var clients = new IsolatedClients(60, rounds: 3, static (network, time) => new(network, time, 0.04), "Ana", "Bob");
		dynamic ana = clients[0], bob = clients[1];
		clients.StartMatchWith(SkillName.PowerBall, SkillName.Streaker, SkillName.ShrinkGoal);
		clients.Until(() =>
		{
			ana.UseSkills();
			bob.UseSkills();
			return ana.ActiveSkills == 3 && bob.ActiveSkills == 3;
		}, "all skills");
		clients.WaitOneSecond();
		var shrunkSize = (string)ana.GoalSize;
		// Picks the client whose role matches the parameter. If the keeper is to be lost and Ana
		// is keeping, false == false selects Ana; if she is shooting, Bob is selected.
		var disconnected = (bool)ana.IsShooting == isShooterLost ? ana : bob;
		disconnected.LoseConnection();
		clients.Until(() => !disconnected.IsInRound, "the disconnect");

		string? anas = null, bobs = null;
		clients.Until(() =>
		{
			// Until the lost client is back in a round, the other one could still report a
			// position from the interrupted shot.
			if (disconnected.IsInRound)
			{
				anas ??= ana.StreakerPosition(40u);
				bobs ??= bob.StreakerPosition(40u);
			}
			return anas != null && bobs != null;
		}, "the repeated shot", 15);
		Assert.NotEqual("", anas);
		Assert.Equal(anas, bobs);
		Assert.Equal((3, 3), ((int)ana.ActiveSkills, (int)bob.ActiveSkills));
		clients.WaitOneSecond();
		Assert.Equal((shrunkSize, shrunkSize), ((string)ana.GoalSize, (string)bob.GoalSize));
		clients.WaitOneSecond();
		// The active skills were restored, but nobody may use one a second time in the repeated
		// shot.
		Assert.Equal((0, 0), ((int)ana.UsableSkills, (int)bob.UsableSkills));

		clients.PlayUntil(() => ana.ActiveSkills == 0 && bob.ActiveSkills == 0, "the end of the round");
		clients.WaitOneSecond();
		Assert.Equal(("1 1", "1 1"), ((string)ana.GoalSize, (string)bob.GoalSize));
	}
}
