namespace ZT4.Client;

/// <summary>
/// The common part of the shooter's and the keeper's controls. Also starts the crowd's songs, because these controls are active in every
/// round.
/// </summary>
public abstract class VC_Fight : ViewComponetBase
{
	const string ChantTimer = "Chant";

	/// <summary>The time between two songs of the crowd, in seconds.</summary>
	const float ChantInterval = 30;

	/// <summary>The delay before the crowd tries again if it couldn't start a song, in seconds.</summary>
	const float ChantRetryDelay = 0.5f;

	readonly Dictionary<Ball, BallResult> lastResults = [];

	/// <summary>Whether the player has never finished a match and may need help.</summary>
	protected static bool IsFirstMatch => PlayerLevelManager.Instance is { Level: 1, Exp: 0 };

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		lastResults.Clear();
		if (Game.Instance.GameType != GAME_TYPE.GAME_PVE && !Timer.Contains(ChantTimer))
			Timer.Register(ChantInterval, OnChant, ChantTimer);
	}

	/// <summary>Returns whether this ball has become a goal or a miss since the last call.</summary>
	protected bool HasNewResult(Ball shotBall)
	{
		if (shotBall.BallState == BallState.Ready || shotBall.BallResult == lastResults.GetValueOrDefault(shotBall))
			return false;
		lastResults[shotBall] = shotBall.BallResult;
		return true;
	}

	public static void OnChant() => Timer.Register(SpectatorManager.Sing() ? ChantInterval : ChantRetryDelay, OnChant, ChantTimer);

	/// <summary>Stops the crowd's songs when the match ends or the player leaves it.</summary>
	public static void StopSongs()
	{
		Timer.Cancel(Timer.GetTimerByName(ChantTimer));
		SpectatorManager.StopSinging();
	}
}
