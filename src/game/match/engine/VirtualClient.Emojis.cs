using Engine;
using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Decides when a robot sends an emoji.
partial class VirtualClient
{
	/// <summary>The column of the emoji table for each event.</summary>
	static readonly (GamePhase Phase, string Column)[] phaseColumns =
	[
		(GamePhase.PlayerPrepare, "prepare"),
		(GamePhase.PlayerGoal, "goal"),
		(GamePhase.PlayerOut, "out"),
		(GamePhase.OpponentSave, "saved"),
		(GamePhase.OpponentPrepare, "opp_prepare"),
		(GamePhase.OpponentGoal, "opp_goal"),
		(GamePhase.OpponentOut, "opp_out"),
		(GamePhase.PlayerSave, "save"),
		(GamePhase.GameWin, "win"),
		(GamePhase.GameLose, "lose"),
	];

	RobotSendEmojiType robotSendEmojiType;
	Dictionary<GamePhase, List<EmojiType>>? commonEmojis, aggressiveEmojis;

	void ChoosePersonality() => robotSendEmojiType = Chance.Game.NextSingle() switch
	{
		< 0.6f => RobotSendEmojiType.Common,
		< 0.7f => RobotSendEmojiType.Aggressive,
		_ => RobotSendEmojiType.Conversable,
	};

	void ReactWithEmoji(IMessage message)
	{
		if (GetRobotEmoJi(message, robotSendEmojiType) is { } emoji)
			Timer.Register(1, () =>
			{
				// The robot chose the emoji one second ago, and a new round may have started since
				// then. Replace the emoji's frame number, so that the emoji is shown immediately.
				emoji.FrameId = MatchClock.FrameId;
				server.ReceiveOppMsg(emoji);
			});
	}

	/// <summary>
	/// Returns the emoji with which the robot reacts to a match message, or null if it doesn't react. A reaction is more likely if the player
	/// has sent an emoji since the robot's last one.
	/// </summary>
	public EmojiMsg? GetRobotEmoJi(IMessage message, RobotSendEmojiType personality)
	{
		var phase = PhaseOf(message);
		if (phase == GamePhase.None || Chance.Game.NextSingle() > (Game.Instance.Session.HaveUseEmotion ? 0.5f : 0.1f))
			return null;

		ReadEmojis();
		var table = personality == RobotSendEmojiType.Aggressive ? aggressiveEmojis! : commonEmojis!;
		if (!table.TryGetValue(phase, out var emojis))
			return null;

		Game.Instance.Session.HaveUseEmotion = false;
		return new() { Emoji = CoordinateSysExt.RandomGet(emojis, Chance.Game), FrameId = MatchClock.FrameId + 5 * MatchClock.FrameRate };
	}

	GamePhase PhaseOf(IMessage message)
	{
		switch (message)
		{
			case StartShootingMsg:
				return GamePhase.PlayerPrepare;
			case StartKeepingMsg:
				return GamePhase.OpponentPrepare;
			case YouWinMsg:
				return GamePhase.GameWin;
			case YouLoseMsg:
				return GamePhase.GameLose;
			case RoundFinishedMsg round:
				var isShooting = gameState == GameState.GST_Shooting;
				return round.RoundRet?.IsGoal == true ? isShooting ? GamePhase.PlayerGoal : GamePhase.OpponentGoal
					: Ball.GetBall() is { holdingByKeeper: true } ? isShooting ? GamePhase.OpponentSave : GamePhase.PlayerSave
					: isShooting ? GamePhase.PlayerOut : GamePhase.OpponentOut;
			default:
				return GamePhase.None;
		}
	}

	/// <summary>
	/// Loads the emoji table. It has one sheet for aggressive robots and one for all others. Each sheet has a row for each emoji and a column
	/// for each event.
	/// </summary>
	void ReadEmojis()
	{
		if (commonEmojis != null)
			return;

		commonEmojis = Read(0);
		aggressiveEmojis = Read(1);

		static Dictionary<GamePhase, List<EmojiType>> Read(int sheet)
		{
			Dictionary<GamePhase, List<EmojiType>> emojis = [];
			foreach (var row in ReadExcel.Rows("DataDesign/Emoji", sheet))
				foreach (var (phase, column) in phaseColumns)
					if (row.Flag(column))
					{
						if (!emojis.TryGetValue(phase, out var list))
							emojis[phase] = list = [];
						list.Add(row.Read("emoji", Enum.Parse<EmojiType>));
					}
			return emojis;
		}
	}
}
