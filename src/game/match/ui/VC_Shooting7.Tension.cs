using Engine;

namespace ZT4.Client;

// Builds up tension before a shot, for example with footsteps and heartbeats.
public sealed partial class VC_Shooting7
{
	/// <summary>The time between two footstep sounds during the run-up, in seconds.</summary>
	const float FootstepInterval = 0.24f;

	/// <summary>The time between two heartbeat sounds before a decisive shot, in seconds.</summary>
	const float HeartbeatInterval = 1;

	/// <summary>How long the shooter can wait before the crowd becomes restless, in seconds.</summary>
	const float RestlessDelay = 4;

	void PrepareTension()
	{
		roundState.IsDecisiveShot = Game.GameType == GAME_TYPE.GAME_QUICK_START && ScoreBoard.IsDecisiveShot;
		roundState.SecondsToHeartbeat = HeartbeatInterval;
		ShowTension(roundState.IsDecisiveShot);
	}

	void ShowTension(bool show) => Node.Parent!.Child("Tension").SetShown(show);

	void UpdateTension()
	{
		if (ball!.BallState != BallState.Ready || FrameManager.Instance.Replaying || Win_MatchMenu.IsRoundPaused)
			return;
		if (roundState.IsShooterRunning && (roundState.SecondsToFootstep -= Clock.Delta) <= 0)
		{
			roundState.SecondsToFootstep += FootstepInterval;
			SoundsManger.Instance.Play(SoundID.Step);
		}
		if (!roundState.IsShooterRunning && !roundState.IsDecisiveShot && !IsCareer && roundState.ElapsedShooterTime > RestlessDelay)
			SpectatorManager.Murmur();
		if (roundState.IsDecisiveShot && (roundState.SecondsToHeartbeat -= Clock.Delta) <= 0)
		{
			roundState.SecondsToHeartbeat += HeartbeatInterval;
			SoundsManger.Instance.Play(SoundID.Heartbeat);
		}
	}
}
