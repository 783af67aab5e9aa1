using Base;
using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

/// <summary>
/// The robot that plays the opponent's side on this machine. It hears messages and answers with the commands of a player
/// far away. It either replays a round that a person once played, or makes up its own mind.
/// </summary>
public sealed partial class VirtualClient(IServer server)
{
	const int MaxGrade = 50;

	/// <summary>Robots use skills from the stadium after this one on.</summary>
	const int robotUseSkillMinStaId = 1;

	/// <summary>Milliseconds that a robot lets the keeper wait, whatever the person needed whose round it repeats; longer while he can still choose a skill.</summary>
	const int MinWait = 900, MaxWait = 2200, MinWaitWithSkills = 3500, MaxWaitWithSkills = 5000;

	GameState gameState;

	/// <summary>Logic milliseconds of the round; null when no shot is due.</summary>
	uint? sendShootingCmdTime;

	/// <summary>The shot is late because the keeper has skills to choose from.</summary>
	bool waitsForSkillChoice;

	/// <summary>Logic milliseconds at which the last of its own skills begins. The shot reckons with them.</summary>
	uint lastSkillTime;

	/// <summary>The skill it last chose as shooter; -1 when there was none to choose.</summary>
	int useSkillID = -1;

	/// <summary>A recorded round to replay, as shooter and as keeper.</summary>
	RoundData? currentRefShootData, currentRefKeeperData;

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

	/// <summary>It waits for the next match.</summary>
	public void Reset()
	{
		gameState = GameState.GST_Others;
		sendShootingCmdTime = null;
		currentRefShootData = currentRefKeeperData = null;
	}

	/// <summary>Once a frame of the match.</summary>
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
		var shooting = gameState == GameState.GST_Shooting;
		if ((shooting ? currentRefShootData : currentRefKeeperData) is { } record)
			Replay(record, shooting);
		else if (shooting)
			PrepareShot(start);
		else if (!Game.Instance.IsBeginner)
		{
			StepAside();
			UseSkill(keeping: true);
		}
	}

	void Replay(RoundData record, bool shooting)
	{
		Game.Instance.SetKickSpot((int)record.KickSpot);
		uint early = 0;
		if (shooting)
		{
			uint? made = record.ShootingParas is { } shot ? Milliseconds(ValidateFrame(shot.FrameId)) : null;
			var wait = ChooseWait(made);
			sendShootingCmdTime = MatchClock.GetFrameTime() + wait;
			// What led to the shot comes earlier with it.
			early = (uint)(Math.Max(0, (long)(made ?? 0) - wait) / Constants.SecondToMs * MatchClock.FrameRate);
		}
		else
			foreach (var step in record.MoveSteps)
				server.ReceiveOppMsg(step.Clone());

		foreach (var emoji in record.UseEmojis)
			server.ReceiveOppMsg(new EmojiMsg(emoji) { FrameId = (uint)Math.Max(0, emoji.FrameId - 60L - early) });
		if (MayUseSkills)
			foreach (var skill in (shooting ? record.ShooteruseSkillMsgs : record.KeeperuseSkillMsgs).Take(2))
				Use(new(skill) { FrameId = skill.FrameId > early ? skill.FrameId - early : Math.Min(skill.FrameId, 1) });
	}

	void Use(UseSkillMsg skill)
	{
		lastSkillTime = Math.Max(lastSkillTime, Milliseconds(skill.FrameId));
		server.ReceiveOppMsg(skill);
	}

	static uint Milliseconds(uint frames) => (uint)(frames * Constants.SecondToMs / MatchClock.FrameRate);

	/// <summary>Nobody waits longer for a shot than he must, and who keeps goal with skills has time to choose.</summary>
	/// <param name="wanted">milliseconds; null for any time</param>
	uint ChooseWait(uint? wanted = null)
	{
		waitsForSkillChoice = SkillManager.Instance.CanUseMore;
		var (least, most) = waitsForSkillChoice ? (MinWaitWithSkills, MaxWaitWithSkills) : (MinWait, MaxWait);
		return (uint)(wanted is { } given ? Math.Clamp(given, least, most) : Chance.Game.Next(least, most));
	}

	static uint ValidateFrame(uint frame)
	{
		const uint Latest = 600, Usual = 240;
		switch (frame)
		{
			case 0:
				Log.Error("robot shooot para dont have frame id,its frame is -1");
				return 5 * MatchClock.FrameRate;
			case > Latest:
				Log.Error($"robot frameid error,frame after 15s,its frame is{frame}");
				return Usual;
			default:
				return frame;
		}
	}

	void PrepareShot(ClientInnerMsg start)
	{
		// The first ball of a career task leaves time to read what is asked, the next ones a breath.
		var delay = Game.Instance.GameType == GAME_TYPE.GAME_PVE ? start.Has("pve_level_reset") ? 700u : 2500
			: Lesson.Running || Lesson.Practises ? 2000
			: ChooseWait();
		sendShootingCmdTime = MatchClock.GetFrameTime() + delay;
		if (!Game.Instance.IsBeginner)
			UseSkill(keeping: false);
	}

	/// <summary>Away from the middle it sometimes covers the nearer post first.</summary>
	void StepAside()
	{
		const int CentreSpot = 3;
		if (Game.Instance.BallPosIndex == CentreSpot || Chance.Game.NextSingle() > 0.33f)
			return;

		var ball = Court.GetCourt()?.GetPenaltyMarkPos().Y ?? 0;
		var keeper = Goal.GetGoal()?.GetKeeperPos().Y ?? 0;
		var step = GetMoveCmd(ball < keeper);
		step.FrameId = MatchClock.FrameId + (uint)(Uniform(0, 2) * MatchClock.FrameRate);
		server.ReceiveOppMsg(step);
	}

	/// <summary>A short hop to one side.</summary>
	public SyncGKeepingCmdMsg GetMoveCmd(bool left) => new()
	{
		KeepParams = new() { IsShortJump = true, Direction = { 0, 0, 0 }, Velocity = { 0, 0, 0 }, Touch = { left ? -35 : 35, 25 } },
	};

	/// <summary>It fights with the player's own weapons: only skills that he has placed, at his levels.</summary>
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

	/// <summary>Friends may have agreed on a match without them.</summary>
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
		var choice = SkillManager.Instance.allSkills.FindAll(s =>
			(s.TurnType == Both || s.TurnType == (keeping ? Keeper : Shooter)) && !s.IsItemSKill && levels.ContainsKey(s.SkillID));
		var skill = CoordinateSysExt.RandomGet(choice, Chance.Game);
		if (!keeping)
			useSkillID = skill?.SkillID ?? -1;
		if (skill == null)
			return;
		// As shooter it is through with them before its quickest kick, which reckons with what they change.
		var seconds = keeping ? Uniform(1, 2) : Uniform(0.3f, MinWait / Constants.SecondToMs - 0.1f);
		Use(new() { SkillId = skill.SkillID, SkillLevel = levels[skill.SkillID], FrameId = (uint)(seconds * MatchClock.FrameRate) });
	}
}
