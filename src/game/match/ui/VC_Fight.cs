namespace ZT4.Client;

/// <summary>What shooting and keeping share: the crowd's chant every half minute, and a trail behind the finger.</summary>
public abstract class VC_Fight : ViewComponetBase
{
	const string ChantTimer = "Chant";

	/// <summary>Seconds from one song to the next, and between two looks at whether it may begin.</summary>
	const float ChantEvery = 30, ChantWait = 0.5f;

	/// <summary>How each ball of a series stood at the last look.</summary>
	readonly Dictionary<Ball, BallResult> lastResults = [];

	/// <summary>He has never played, and may not know how.</summary>
	protected static bool IsFirstMatch => PlayerLevelManager.Instance is { Level: 1, Exp: 0 };

	public override void OnOpen(object?[] paras)
	{
		base.OnOpen([]);
		lastResults.Clear();
		if (Game.Instance.GameType != GAME_TYPE.GAME_PVE && !Timer.Contains(ChantTimer))
			Timer.Register(ChantEvery, OnChant, ChantTimer);
	}

	/// <summary>True once for each result of each ball.</summary>
	protected bool HasNewResult(Ball one)
	{
		if (one.BallState == BallState.Ready || one.BallResult == lastResults.GetValueOrDefault(one))
			return false;
		lastResults[one] = one.BallResult;
		return true;
	}

	public static void OnChant() => Timer.Register(SpectatorManager.Sing() ? ChantEvery : ChantWait, OnChant, ChantTimer);

	/// <summary>The match is over, or left.</summary>
	public static void StopSongs()
	{
		Timer.Cancel(Timer.GetTimerByName(ChantTimer));
		SpectatorManager.StopSinging();
	}
}
