using Google.Protobuf;
using Zt4Proto;

namespace ZT4.Client;

// Between two people one may wait for the other. The screen says so before it looks like a fault.
partial class FrameManager
{
	/// <summary>Seconds after which silence is noticed: the shooter's picture stands still meanwhile, the keeper's goes on.</summary>
	const float ShooterSilenceLimit = 0.7f, KeeperSilenceLimit = 2;

	float silence;

	/// <summary>Seconds for which nothing has come from the other player; 0 while all is well.</summary>
	public float OpponentSilence => silence >= (IsOpponentOffline || Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING ? ShooterSilenceLimit : KeeperSilenceLimit) ? silence : 0;

	/// <summary>Seconds for which the shooter's picture has stood still because nothing came from the keeper.</summary>
	public float PausedTime => Game.Instance.GameMode == E_GAME_MODE.EGM_SHOOTING ? silence : 0;

	/// <summary>The server has said that the other one's link is broken.</summary>
	static bool IsOpponentOffline => Player.GetOppPlayer() is { IsRobot: false, Profile.BasicData.IsOnline: false };

	/// <param name="isPaused">the round's clock waits for the keeper's side</param>
	void CountSilence(bool isPaused)
	{
		var waits = Player.GetOppPlayer() is { IsRobot: false } && Game.Instance.GameType == GAME_TYPE.GAME_QUICK_START && ViewManager.Instance.CurrentViewID != ViewID.ResultView
			&& (IsOpponentOffline || InBattle && (isPaused || Game.Instance.GameMode == E_GAME_MODE.EGM_GOALKEEPING));
		silence = waits ? silence + FrameLength : 0;
	}

	/// <summary>The shooter's side answers each report of the keeper's.</summary>
	void ResetSilence(IMessage message)
	{
		if (message is ShooterProgressMsg)
			silence = 0;
	}
}
