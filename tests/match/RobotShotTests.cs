/*
 * Tests how a robot opponent, a VirtualClient, chooses and times its shots, skills and dives. A
 * Pitch provides the match, and a MessageRecorder takes the place of the server and collects what
 * the robot sends. To get a shot, a test sends StartShootingMsg and MsgGotoFightView, and then
 * alternates between a match frame and robot.OnUpdate until a command is recorded. The match runs
 * at 30 frames per second, so tests convert frames with 30 per second or 33 milliseconds each.
 * Most state is in singletons, so the Pitch must exist before the robot acts.
 */
using System.Numerics;
using Engine;
using Google.Protobuf;
using Zt4Proto;
using ZT4.Client;

namespace Tests.Match;

public class RobotShotTests
{
	// If a robot's shots are too slow for the ball's gravity, the solver only finds high, bouncing ones.
	[Theory]
	[InlineData(1u, 10, 1100, 1400, 0, 5)]
	[InlineData(50u, 95, 750, 1050, 25, 41)]
	public void Higher_grade_robots_shoot_faster_and_curl_more_of_their_shots(uint grade, int power, int minMs, int maxMs,
		int minCurled, int maxCurled)
	{
		using var pitch = new Pitch();
		pitch.StartRound(iKeep: true);
		// The shots aim at X = 3000, so a keeper at the origin can't stop any of them.
		pitch.Me.SetPosition(0, 0, 0);
		pitch.Opponent.Profile.BasicData.RobotGrade = grade;
		pitch.Opponent.ApplyAttributes(new() { Power = power }, GameConfigurations.Instance.SetOppBaseConfig, true);
		var shots = RecordRobotShots(41);
		// A curl in either direction counts, because only a rotation speed of exactly 0 is a
		// straight shot.
		Assert.InRange(shots.Count(static s => s.RotSpeed != 0), minCurled, maxCurled);
		// First record all shots, then let each one fly. FlightFrames belongs to the latest
		// flight, so it must be read before the next shot.
		var flightTimes = shots.Select(shot =>
		{
			pitch.Shoot(shot);
			return pitch.FlightFrames * 33;
		}).Order().ToArray();

		// This is the median: of 41 sorted times, the one at index 20. A few unusually slow or
		// fast shots don't change the result.
		Assert.InRange(flightTimes[flightTimes.Length / 2], minMs, maxMs);
	}

	[Theory]
	[InlineData(1u)]
	[InlineData(20u)]
	public void Missed_shots_by_robots_go_wide_or_hit_the_goal_frame(uint grade)
	{
		using var pitch = new Pitch();
		pitch.StartRound(iKeep: true);
		pitch.Me.SetPosition(0, 0, 0);
		pitch.Opponent.Profile.BasicData.RobotGrade = grade;
		Chance.Seed(1);
		// To count as wide, the ball's centre must pass more than one ball diameter outside the
		// goal's edge.
		var postEdge = Goal.GetGoal()!.MaxEdge.Y + 2 * Ball.BallRadius;
		var (wide, hit) = (0, 0);
		foreach (var shot in RecordRobotShots(200))
		{
			var crossing = pitch.Shoot(shot);
			if (pitch.Ball.BallResult == BallResult.Goal)
				continue;
			// Shots that never cross the goal line, or cross it closer to the goal, count as hits
			// on the frame.
			if (crossing is { } point && MathF.Abs(point.Y) > postEdge)
				wide++;
			else
				hit++;
		}
		// Both kinds must occur, and more than a third of the misses must go wide. For example, 30
		// wide and 50 on the frame pass, because 60 > 50.
		Assert.True(hit > 0 && 2 * wide > hit, $"{wide} wide, {hit} on the frame");
	}

	[Fact]
	public void The_same_random_seed_gives_the_same_robot_shots()
	{
		Assert.Equal(SimulateShots(seed: 3), SimulateShots(seed: 3));
		// Without this check, a robot that ignores the seed and always shoots the same way would
		// pass, too.
		Assert.NotEqual(SimulateShots(seed: 3), SimulateShots(seed: 4));

		static string SimulateShots(int seed)
		{
			using var pitch = new Pitch();
			pitch.StartRound(iKeep: true);
			// Seed after the round has started, so that random numbers used during the setup don't
			// shift the robot's sequence.
			Chance.Seed(seed);
			return string.Join('\n', RecordRobotShots(5));
		}
	}

	[Theory]
	[InlineData(false, 2500)]
	[InlineData(true, 700)]
	public void A_robot_in_career_mode_takes_more_time_for_its_first_shot(bool isRetry, int milliseconds)
	{
		using var pitch = new Pitch();
		pitch.StartRound(iKeep: true);
		Game.Instance.Enter(GAME_TYPE.GAME_PVE);
		var recorder = new MessageRecorder();
		var robot = new VirtualClient(recorder);
		robot.ReciveMessage(new StartShootingMsg());
		var start = new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView);
		// The flag in the message tells the robot that the level is being repeated.
		robot.ReciveMessage(isRetry ? start.Put("pve_level_reset", true) : start);
		var frames = 0;
		for (; recorder.Shots.Count == 0; robot.OnUpdate(), frames++)
			FrameManager.Instance.OnFixUpdate();

		// The tolerance is about two frames. For 700 milliseconds, 20 to 23 frames are accepted,
		// which is 660 to 759 milliseconds.
		Assert.Equal(milliseconds, frames * 33, 70f);
	}

	[Fact]
	public void A_robot_keeper_in_career_mode_gets_better_at_saving_repeated_shots()
	{
		using var pitch = new Pitch();
		pitch.StartRound();
		EnterCareer(10);
		pitch.Opponent.Profile.BasicData.RobotGrade = 10;
		Chance.Seed(1);
		// Both series use the same robot, so the varied shots begin with the memory of 200 shots
		// into one corner.
		var (corner, robot) = (-290, new VirtualClient(new MessageRecorder()));
		var predictedRepeated = Enumerable.Range(0, 200).Count(_ => Predicts(corner));
		// The sides are -290, -145, 0, 145 and 290, over and over again.
		var predictedVaried = Enumerable.Range(0, 200).Count(i => Predicts(corner + i % 5 * 145));
		Assert.True(predictedRepeated > 1.5 * predictedVaried, $"{predictedRepeated} of 200 against {predictedVaried}");

		bool Predicts(float side)
		{
			pitch.Ball.ResetBallState();
			Vector3 aim = new(3000, side, 120);
			// Asking for a dive also teaches the robot where this shot went, so each call
			// influences the next ones.
			var dive = robot.GetKeepingParaByBall(Pitch.ShotAt(aim), 600, aim).KeepParams;
			// Only a dive to the exact spot counts as a prediction, with a tolerance of 1 for
			// rounding.
			return MathF.Abs(dive.Touch[0] - side) < 1;
		}
	}

	static void EnterCareer(int level)
	{
		// Start with an empty career record, so that progress from another test has no influence.
		CareerPitch.Career.LoadRecord(new());
		Game.Instance.Enter(GAME_TYPE.GAME_PVE);
		CareerPitch.Career.SelectBaseLevel = level;
	}

	/// <summary>
	/// A shooter is predictable if they always repeat the side, always change it, or only repeat it after a goal. Breaking this habit fools
	/// the keeper.
	/// </summary>
	[Theory]
	[InlineData("R L R L R L R", 1)]
	[InlineData("L L L L L", 1)]
	[InlineData("R+ R+ R L+ L+ L", 1)]
	[InlineData("R L R L R L L", -1)]
	[InlineData("R+ R+ R L+ L+ L R", 0.17)]
	[InlineData("R L", 0)]
	[InlineData("L L R R L", 0)]
	[InlineData("R L R L R L M", 0)]
	[InlineData("R L R L R L R", 0.4, 4)]
	[InlineData("R L R L R L R", 0, 2)]
	public void A_robot_keeper_in_career_mode_predicts_the_side_of_a_shot_from_the_shooters_habits(string shots, float accuracy, int level = 10)
	{
		using var pitch = new Pitch();
		pitch.StartRound();
		EnterCareer(level);
		VirtualClient robot = new(new MessageRecorder());
		foreach (var shot in shots.Split(' '))
		{
			// Left and right are far corners. Any other letter is a shot close to the middle,
			// which belongs to neither side.
			Vector3 aim = new(3000, shot[0] switch { 'L' => 290, 'R' => -290, _ => 20 }, 120);
			// The dive itself doesn't matter here. The call makes the robot remember the shot, and
			// RecordGoal must follow it because it refers to the latest shot.
			robot.GetKeepingParaByBall(Pitch.ShotAt(aim), 600, aim);
			if (shot.EndsWith('+'))
				robot.RecordGoal();
		}
		// The accuracy is negative if the last shot breaks a habit: "R L R L R L L" gives -1.
		// Short or mixed series give 0. The career level scales the result, so the same
		// alternating shots give 1 at level 10, 0.4 at level 4 and 0 at level 2.
		Assert.Equal(accuracy, robot.PredictionAccuracy, 0.01f);
	}

	[Theory]
	[InlineData(null)]
	[InlineData(20u)]
	[InlineData(400u)]
	public void A_robot_respects_the_time_limits_even_when_it_repeats_a_recorded_shot(uint? recordedFrame)
	{
		using var pitch = new Pitch();
		pitch.StartRound(iKeep: true);
		var recorder = new MessageRecorder();
		VirtualClient robot = new(recorder);
		// Frame 20 is earlier than a robot may shoot, and frame 400 is more than 13 seconds into
		// the round. Both must be moved into the usual range. Without a recording, the robot
		// chooses its own shot.
		if (recordedFrame is { } frame)
			robot.SetRecordedShot(new()
			{
				KickSpot = 3,
				ShootingParas = new() { FrameId = frame, BallParams = Pitch.ShotAt(new(3000, 0, 100)) },
				UseEmojis = { new EmojiMsg { FrameId = frame } },
			});
		robot.ReciveMessage(new StartShootingMsg());
		robot.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView));
		for (; recorder.Commands.Count == 0; robot.OnUpdate())
			FrameManager.Instance.OnFixUpdate();

		// In frames, this range is 27 to 69.
		Assert.InRange(recorder.Commands[0].FrameId / 30f, 0.9f, 2.3f);
		// If the recorded player sent an emoji before the shot, the robot must not send it after its own shot.
		Assert.InRange(recorder.EmojiFrame, 0u, recorder.Commands[0].FrameId);
	}

	/// <summary>The keeper has only one skill. After using it, they don't need any more time, so the robot shoots earlier.</summary>
	[Theory]
	[InlineData(0, 9f, 0.9f, 2.3f)]
	[InlineData(1, 9f, 3.5f, 5.1f)]
	[InlineData(1, 1f, 1.9f, 2.1f)]
	[InlineData(1, 1f, 1.9f, 2.1f, true)]
	public void A_robot_delays_its_shot_while_the_keeper_can_use_a_skill(int owned, float skillUseTime, float min, float max,
		bool repeatsRecordedRound = false)
	{
		using var pitch = new Pitch();
		pitch.StartRound(iKeep: true);
		// The slot is filled even if the player owns 0 copies. The robot must look at the count,
		// not only at the slot.
		GiveSkill(SkillName.BigMan, keeping: true, owned);
		var recorder = new MessageRecorder();
		VirtualClient robot = new(recorder);
		if (repeatsRecordedRound)
			robot.SetRecordedShot(new() { KickSpot = 3, ShootingParas = new() { FrameId = 20, BallParams = Pitch.ShotAt(new(3000, 0, 100)) } });
		robot.ReciveMessage(new StartShootingMsg());
		robot.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView));
		for (; recorder.Commands.Count == 0; robot.OnUpdate())
		{
			FrameManager.Instance.OnFixUpdate();
			// A time of 9 seconds would be frame 270. The shot comes by 5.1 seconds at the latest,
			// so this value means that the skill is never used.
			if (FrameManager.Instance.FrameId == skillUseTime * 30)
				SkillManager.Instance.UseAbility((int)SkillName.BigMan, 1, SkillUser.MyPlayer);
		}
		Assert.InRange(recorder.Commands[0].FrameId / 30f, min, max);
	}

	[Fact]
	public void A_robot_waits_less_if_the_keeper_did_not_use_a_skill_in_the_last_round()
	{
		using var pitch = new Pitch();
		pitch.StartRound(iKeep: true);
		GiveSkill(SkillName.BigMan, keeping: true, owned: 9);
		var recorder = new MessageRecorder();
		VirtualClient robot = new(recorder);
		// The robot remembers the previous round, so the order of these calls matters. An unused
		// skill shortens the next wait, and a used one restores the full wait. The last call
		// follows an unused skill as well, but Reset has cleared the memory.
		Assert.InRange(NextShot(usesSkill: false), 3.5f, 5.1f);
		Assert.InRange(NextShot(usesSkill: false), 2, 4.1f);
		NextShot(usesSkill: true);
		Assert.InRange(NextShot(usesSkill: false), 3.5f, 5.1f);
		robot.Reset();
		Assert.InRange(NextShot(usesSkill: false), 3.5f, 5.1f);

		// Returns how long the robot waits before its shot, in seconds.
		float NextShot(bool usesSkill)
		{
			// End the skill of the previous round and remove its command. The loop below stops at
			// the first command in the list, so an old one would end it at once.
			SkillManager.Instance.ReleaseSkill();
			recorder.Commands.Clear();
			robot.ReciveMessage(new StartShootingMsg());
			var start = FrameManager.Instance.FrameId;
			robot.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView));
			if (usesSkill)
				SkillManager.Instance.UseAbility((int)SkillName.BigMan, 1, SkillUser.MyPlayer);
			for (; recorder.Commands.Count == 0; robot.OnUpdate())
				FrameManager.Instance.OnFixUpdate();
			// The frame counter isn't reset between rounds. A start in frame 200 and a shot in
			// frame 320 mean a wait of 4 seconds.
			return (recorder.Commands[0].FrameId - start) / 30f;
		}
	}

	/// <summary>Puts a skill into the player's first slot.</summary>
	static void GiveSkill(SkillName skill, bool keeping, int owned)
	{
		SkillManager.Instance.CheckData();
		SkillGroove slot = new() { GrooveState = GrooveState.Opened };
		(slot.KeepSkillId, slot.ShootSkillId) = keeping ? ((uint)skill, 0u) : (0u, (uint)skill);
		SkillInfo info = new() { SkillId = (uint)skill, SkillLevel = 1, OwnedCount = owned };
		SkillManager.Instance.ReciveMessage(new MySkillRecordMsg { Skills = { info }, Grooves = { slot } });
	}

	[Theory]
	[InlineData(true, false)]
	[InlineData(false, false)]
	[InlineData(true, true)]
	[InlineData(false, true)]
	public void A_robot_uses_skills_only_if_the_match_allows_them(bool allowed, bool repeatsRecordedRound)
	{
		using var pitch = new Pitch();
		pitch.StartRound(iKeep: true);
		Game.Instance.BeginMatch(new() { IsInviteFight = true, CanUseSkill = allowed });
		GiveSkill(SkillName.PowerBall, keeping: false, owned: 1);
		DataCenter.Instance.ReciveMessage(new LoadStadiumsMsg { PreStaNum = 2, MaxStaNum = 2 });
		var recorder = new MessageRecorder();
		VirtualClient robot = new(recorder);
		// The recorded player used a skill. The robot may only copy that if this match allows
		// skills.
		if (repeatsRecordedRound)
			robot.SetRecordedShot(new() { KickSpot = 3, ShooteruseSkillMsgs = { new UseSkillMsg { SkillId = (int)SkillName.PowerBall } } });
		robot.ReciveMessage(new StartShootingMsg());
		// Starting the round many times gives a robot that uses skills only now and then enough
		// chances, and makes a forbidden skill more likely to be noticed.
		for (var round = 0; round < 100; round++)
			robot.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView));
		Assert.Equal(allowed, recorder.Skills.Count > 0);
		// Robots shoot in frame 27 at the earliest. Their skills must start before that.
		Assert.All(recorder.Skills, static frame => Assert.InRange(frame, 0u, 26u));
	}

	/// <summary>Returns the given number of robot shots.</summary>
	static List<SShootingParams> RecordRobotShots(int count)
	{
		// Needs a Pitch with a started round, because the loop drives its match clock.
		var recorder = new MessageRecorder();
		var robot = new VirtualClient(recorder);
		robot.ReciveMessage(new StartShootingMsg());
		while (recorder.Shots.Count < count)
		{
			robot.ReciveMessage(new ClientInnerMsg(OPCODE_GAME.MsgGotoFightView));
			// Each pass ends as soon as one more shot is recorded, so the robot gets a new start
			// message for every shot.
			for (var before = recorder.Shots.Count; recorder.Shots.Count == before; robot.OnUpdate())
				FrameManager.Instance.OnFixUpdate();
		}
		return recorder.Shots;
	}

	/// <summary>
	/// Receives what the robot would send to its opponent, and keeps only shots, skills and emojis.
	/// </summary>
	sealed class MessageRecorder : IServer
	{
		public List<SyncShootingCmdMsg> Commands { get; } = [];

		public List<SShootingParams> Shots { get; } = [];

		/// <summary>The logic frames in which the robot's skills start.</summary>
		public List<uint> Skills { get; } = [];

		/// <summary>The logic frame of the robot's last emoji.</summary>
		public uint EmojiFrame { get; private set; }

		public void ReceiveOppMsg(IMessage message)
		{
			if (message is UseSkillMsg skill)
				Skills.Add(skill.FrameId);
			// Other messages leave the last value unchanged. It stays 0 if the robot never sends
			// an emoji.
			EmojiFrame = message is EmojiMsg { FrameId: var frame } ? frame : EmojiFrame;
			if (message is not SyncShootingCmdMsg shot)
				return;
			// Both lists grow together, but NextShot only clears this one, so their indexes
			// needn't match after that.
			Commands.Add(shot);
			Shots.Add(shot.BallParams);
		}
	}
}
