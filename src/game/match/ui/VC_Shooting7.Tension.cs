using Engine;

namespace ZT4.Client;

// What is felt until the kick: the runner's steps, and in a round that can decide the match a dark stadium and a heart that beats.
public sealed partial class VC_Shooting7
{
	/// <summary>Seconds from one step to the next, and from one heartbeat to the next.</summary>
	const float StepInterval = 0.24f, HeartbeatInterval = 1;

	/// <summary>Seconds of the shooter's time after which the people grow restless.</summary>
	const float RestlessDelay = 4;

	void PrepareTension()
	{
		kick.Decisive = Game.GameType == GAME_TYPE.GAME_QUICK_START && ScoreBoard.IsDecisiveShot;
		kick.NextBeat = HeartbeatInterval;
		ShowTension(kick.Decisive);
	}

	void ShowTension(bool show) => Node.Parent!.Child("Tension").SetShown(show);

	void UpdateTension()
	{
		if (ball!.BallState != BallState.Ready || FrameManager.Instance.Replaying || Win_MatchMenu.IsRoundPaused)
			return;
		if (kick.Running && (kick.NextStep -= Clock.Delta) <= 0)
		{
			kick.NextStep += StepInterval;
			SoundsManger.Instance.Play(SoundID.Step);
		}
		if (!kick.Running && !kick.Decisive && !IsCareer && kick.HaveOperatedTime > RestlessDelay)
			SpectatorManager.Murmur();
		if (kick.Decisive && (kick.NextBeat -= Clock.Delta) <= 0)
		{
			kick.NextBeat += HeartbeatInterval;
			SoundsManger.Instance.Play(SoundID.Heartbeat);
		}
	}
}
