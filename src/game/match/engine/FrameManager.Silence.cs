using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Measures how long the opponent's client hasn't responded, so that the screen can show a warning before the match seems frozen.
partial class FrameManager
{
	/// <summary>
	/// How long the keeper's client may be silent before the shooter sees a warning, in seconds. This time is short, because the ball is
	/// frozen while the shooter's client waits.
	/// </summary>
	const float ShooterSilenceLimit = 0.7f;

	/// <summary>How long the shooter's client may be silent before the keeper sees a warning, in seconds.</summary>
	const float KeeperSilenceLimit = 2;

	float silentSeconds;

	/// <summary>How long the opponent's client has been silent, in seconds. 0 if the delay is too short for a warning.</summary>
	public float OpponentSilence => silentSeconds
		>= (IsOpponentOffline || Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING ? ShooterSilenceLimit : KeeperSilenceLimit)
			? silentSeconds : 0;

	/// <summary>How long the shooter's match clock has been paused to wait for the keeper's client, in seconds.</summary>
	public float PausedTime => Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING ? silentSeconds : 0;

	/// <summary>Whether the server has reported that the opponent is disconnected.</summary>
	static bool IsOpponentOffline => Player.GetOppPlayer() is { IsRobot: false, Profile.BasicData.IsOnline: false };

	/// <param name="isPaused">Whether the match clock is paused to wait for the keeper's client</param>
	void CountSilence(bool isPaused)
	{
		var playsOnline = Player.GetOppPlayer() is { IsRobot: false } && Game.Instance.GameType == GAME_TYPE.GAME_QUICK_START
			&& ViewManager.Instance.CurrentViewID != ViewID.ResultView;
		var isWaiting = playsOnline
			&& (IsOpponentOffline || InBattle && (isPaused || Game.Instance.GameMode == E_GAME_MODE.EGM_GOALKEEPING));
		silentSeconds = isWaiting ? silentSeconds + FrameLength : 0;
	}

	/// <summary>If a message is a response from the opponent's client, resets the time since its last response.</summary>
	void ResetSilence(IMessage message)
	{
		if (message is ShooterProgressMsg)
			silentSeconds = 0;
	}
}
