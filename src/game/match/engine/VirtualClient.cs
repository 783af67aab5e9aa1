using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The robot opponent. It receives the same messages as a player's client and answers with match commands. A robot can copy shots and
/// sidesteps from recorded rounds of real players, but always chooses its own dives.
/// </summary>
public sealed partial class VirtualClient(IServer server)
{
	const int MaxGrade = 50;

	/// <summary>Robots only use skills if the player has unlocked a stadium with a higher number than this.</summary>
	const int robotUseSkillMinStaId = 1;

	/// <summary>The minimum time that a robot waits before its shot, in milliseconds. Career levels and tutorials use other times.</summary>
	const int MinWait = 900;

	/// <summary>The maximum time that a robot waits before its shot, in milliseconds.</summary>
	const int MaxWait = 2200;

	/// <summary>The minimum time that a robot waits before its shot if the player can still choose a skill, in milliseconds.</summary>
	const int MinWaitWithSkills = 2000;

	/// <summary>The maximum time that a robot waits before its shot if the player can still choose a skill, in milliseconds.</summary>
	const int MaxWaitWithSkills = 4000;

	/// <summary>The minimum time that a robot waits before its shot if the player will probably use a skill, in milliseconds.</summary>
	const int MinWaitForSkill = 3500;

	/// <summary>The maximum time that a robot waits before its shot if the player will probably use a skill, in milliseconds.</summary>
	const int MaxWaitForSkill = 5000;

	GameState gameState;

	/// <summary>When the robot shoots, in milliseconds since the start of the round, or null if no shot is planned.</summary>
	uint? sendShootingCmdTime;

	/// <summary>Whether the shot was delayed to give the player time to choose a skill.</summary>
	bool waitsForSkillChoice;

	/// <summary>
	/// Whether the player will probably use a skill as keeper. Assumed in their first round in goal, and after a round in which they did.
	/// </summary>
	bool expectsSkill = true;

	/// <summary>
	/// When the last of the robot's own skills starts, in milliseconds since the start of the round. The robot doesn't shoot before that.
	/// </summary>
	uint lastSkillTime;

	/// <summary>The last skill that the robot chose as shooter, or -1 for none.</summary>
	int useSkillID = -1;

	/// <summary>A recorded round of a real player, from which the robot copies the shot. Null if the robot chooses its own shot.</summary>
	RoundData? currentRefShootData;

	/// <summary>
	/// A recorded round of a real player, from which the robot copies the keeper's sidesteps. Null if the robot chooses its own steps.
	/// </summary>
	RoundData? currentRefKeeperData;

	public void SetRecordedShot(RoundData? record) => currentRefShootData = record;

	public void SetRecordedSave(RoundData? record) => currentRefKeeperData = record;

	static FrameManager MatchClock => FrameManager.Instance;

	static float Uniform(float from, float to) => from + (to - from) * Chance.Game.NextSingle();

	public void ReciveMessage(IMessage message)
	{
		ReactWithEmoji(message);
		switch (message.OpCode())
		{
			case OPCODE_GAME.OpStartGame:
				ChoosePersonality();
				break;
			case OPCODE_GAME.OpStartShooting:
				gameState = GameState.GST_Shooting;
				break;
			case OPCODE_GAME.OpStartGoalkeeping:
				gameState = GameState.GST_GKeeping;
				break;
			case OPCODE_GAME.MsgGotoFightView:
				StartRound((ClientInnerMsg)message);
				break;
			case OPCODE_GAME.MsgBallShooted when gameState != GameState.GST_Shooting && !FrameManager.Instance.Replaying:
				if (((ClientInnerMsg)message).Get<SShootingParams>("para") is { } shot)
					Dive(shot);
				break;
		}
	}

	/// <summary>Cancels everything that the robot has planned and prepares it for the next match.</summary>
	public void Reset()
	{
		gameState = GameState.GST_Others;
		sendShootingCmdTime = null;
		currentRefShootData = currentRefKeeperData = null;
		expectsSkill = true;
	}

	/// <summary>Updates the robot in each logic frame of the match.</summary>
	public void OnUpdate()
	{
		if (gameState == GameState.GST_Shooting)
			ShootIfDue();
		else if (gameState == GameState.GST_GKeeping && Player.GetKeeper() is { } keeper)
			StepToExpectedSide(keeper);
	}

	void StartRound(ClientInnerMsg start)
	{
		if (Constants.LocalTest)
			gameState = Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING ? GameState.GST_GKeeping : GameState.GST_Shooting;

		(waitsForSkillChoice, lastSkillTime) = (false, 0);
		var isShooter = gameState == GameState.GST_Shooting;
		if ((isShooter ? currentRefShootData : currentRefKeeperData) is { } record)
			FollowRecording(record, isShooter);
		else if (isShooter)
			PrepareShot(start);
		else if (!Game.Instance.IsBeginner)
		{
			StepAside();
			UseSkill(keeping: true);
		}
	}

	void FollowRecording(RoundData record, bool isShooter)
	{
		Game.Instance.SetKickSpot((int)record.KickSpot);
		uint framesEarlier = 0;
		if (isShooter)
		{
			uint? recordedWait = record.ShootingParas is { } shot ? FramesToMilliseconds(ValidateFrame(shot.FrameId)) : null;
			var wait = ChooseWait(recordedWait);
			sendShootingCmdTime = MatchClock.GetFrameTime() + wait;
			// If the robot shoots earlier than in the recording, it also uses the recorded emojis and skills earlier by the same amount.
			framesEarlier = (uint)(Math.Max(0, (long)(recordedWait ?? 0) - wait) / Constants.SecondToMs * MatchClock.FrameRate);
		}
		else
			foreach (var step in record.MoveSteps)
				server.ReceiveOppMsg(step.Clone());

		foreach (var emoji in record.UseEmojis)
			server.ReceiveOppMsg(new EmojiMsg(emoji) { FrameId = (uint)Math.Max(0, emoji.FrameId - 60L - framesEarlier) });
		if (MayUseSkills)
			foreach (var skill in (isShooter ? record.ShooteruseSkillMsgs : record.KeeperuseSkillMsgs).Take(2))
			{
				var frame = skill.FrameId > framesEarlier ? skill.FrameId - framesEarlier : Math.Min(skill.FrameId, 1);
				ScheduleSkill(new(skill) { FrameId = frame });
			}
	}

	void ScheduleSkill(UseSkillMsg skill)
	{
		lastSkillTime = Math.Max(lastSkillTime, FramesToMilliseconds(skill.FrameId));
		server.ReceiveOppMsg(skill);
	}

	static uint FramesToMilliseconds(uint frames) => (uint)(frames * Constants.SecondToMs / MatchClock.FrameRate);

	/// <summary>Chooses how long the robot waits before its shot. The player gets more time if they can still use a skill.</summary>
	/// <param name="recordedWait">
	/// How long a real player waited before the recorded shot that the robot repeats, in milliseconds. Null chooses a random time. Very short
	/// or long times are adjusted
	/// </param>
	uint ChooseWait(uint? recordedWait = null)
	{
		waitsForSkillChoice = SkillManager.Instance.CanUseMore;
		var (minWait, maxWait) = !waitsForSkillChoice ? (MinWait, MaxWait)
			: expectsSkill ? (MinWaitForSkill, MaxWaitForSkill)
			: (MinWaitWithSkills, MaxWaitWithSkills);
		return (uint)(recordedWait is { } wait ? Math.Clamp(wait, minWait, maxWait) : Chance.Game.Next(minWait, maxWait));
	}

	static uint ValidateFrame(uint frame)
	{
		const uint MaxFrame = 600, DefaultFrame = 240;
		switch (frame)
		{
			case 0:
				Log.Error("robot shooot para dont have frame id,its frame is -1");
				return 5 * MatchClock.FrameRate;
			case > MaxFrame:
				Log.Error($"robot frameid error,frame after 15s,its frame is{frame}");
				return DefaultFrame;
			default:
				return frame;
		}
	}

	void PrepareShot(ClientInnerMsg start)
	{
		// Before the first ball of a career level, give the player time to read the task.
		var delay = Game.Instance.GameType == GAME_TYPE.GAME_PVE ? start.Has("pve_level_reset") ? 700u : 2500
			: Tutorial.Running || Tutorial.IsPracticeMatch ? 2000
			: ChooseWait();
		sendShootingCmdTime = MatchClock.GetFrameTime() + delay;
		if (!Game.Instance.IsBeginner)
			UseSkill(keeping: false);
	}

	/// <summary>If the kick spot isn't in the centre, the robot keeper sometimes covers the near post before the shot.</summary>
	void StepAside()
	{
		const int CentreSpot = 3;
		if (Game.Instance.BallPosIndex == CentreSpot || Chance.Game.NextSingle() > 0.33f)
			return;

		var ballY = Court.GetCourt()?.GetPenaltyMarkPos().Y ?? 0;
		var keeperY = Goal.GetGoal()?.GetKeeperPos().Y ?? 0;
		var step = GetMoveCmd(ballY < keeperY);
		step.FrameId = MatchClock.FrameId + (uint)(Uniform(0, 2) * MatchClock.FrameRate);
		server.ReceiveOppMsg(step);
	}

	/// <summary>Returns the command for a short sidestep of the keeper.</summary>
	public SyncGKeepingCmdMsg GetMoveCmd(bool left) => new()
	{
		KeepParams = new() { IsShortJump = true, Direction = { 0, 0, 0 }, Velocity = { 0, 0, 0 }, Touch = { left ? -35 : 35, 25 } },
	};

	/// <summary>The skills that robots can use, with their levels. They are the same as in the local player's skill slots.</summary>
	static Dictionary<int, int> skillInfo
	{
		get
		{
			Dictionary<int, int> levels = [];
			foreach (var groove in SkillManager.Instance.GetGrooves())
				if (groove is { GrooveState: not 0 })
					foreach (var id in (ReadOnlySpan<uint>)[groove.ShootSkillId, groove.KeepSkillId])
						if (id != 0 && SkillManager.Instance.GetSkillInfo(id) is { } skill)
							levels[(int)id] = skill.SkillLevel;
			return levels;
		}
	}

	/// <summary>
	/// Whether the robot may use skills. It may not if the match was arranged without skills, or if the player has only unlocked the first
	/// stadium.
	/// </summary>
	static bool MayUseSkills => Game.Instance.IsInviteFight_CanUseSkill && DataCenter.Instance.UnlockedMaxStaNum > robotUseSkillMinStaId;

	static float RobotUseSkillProbability =>
		Game.Instance.GameType == GAME_TYPE.GAME_QUICK_START
		&& MayUseSkills
		&& Player.GetOppPlayer() is { IsRobot: true } robot
			? (float)robot.Profile.BasicData.RobotGrade / MaxGrade * 0.25f + 0.1f : 0;

	void UseSkill(bool keeping)
	{
		if (Chance.Game.NextSingle() >= RobotUseSkillProbability)
			return;

		const int Both = 0, Shooter = 1, Keeper = 2;
		var levels = skillInfo;
		var candidates = SkillManager.Instance.allSkills.FindAll(s =>
			(s.TurnType == Both || s.TurnType == (keeping ? Keeper : Shooter)) && !s.IsItemSKill && levels.ContainsKey(s.SkillID));
		var skill = CoordinateSysExt.RandomGet(candidates, Chance.Game);
		if (!keeping)
			useSkillID = skill?.SkillID ?? -1;
		if (skill == null)
			return;
		// A robot that shoots must use its skill before the earliest possible shot, because the skill changes values from which the shot is
		// calculated.
		var seconds = keeping ? Uniform(1, 2) : Uniform(0.3f, MinWait / Constants.SecondToMs - 0.1f);
		var frame = (uint)(seconds * MatchClock.FrameRate);
		ScheduleSkill(new() { SkillId = skill.SkillID, SkillLevel = levels[skill.SkillID], FrameId = frame });
	}
}
