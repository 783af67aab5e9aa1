using Engine;

namespace ZT4.Client;

// What is felt until the kick: the runner's steps, and in a round that can decide the match a dark stadium and a heart that beats.
public sealed partial class VC_Shooting7
{
	/// <summary>Seconds from one step to the next, and from one heartbeat to the next.</summary>
	const float Stride = 0.24f, Pulsebeat = 1;

	/// <summary>Seconds of the shooter's time after which the people grow restless.</summary>
	const float Patience = 4;

	void PrepareTension()
	{
		kick.Decisive = Game.GameType == GAME_TYPE.GAME_QUICK_START && ScoreBoard.CanDecide;
		kick.NextBeat = Pulsebeat;
		ShowTension(kick.Decisive);
	}

	void ShowTension(bool show) => Node.Parent!.Child("Tension").SetShown(show);

	void FeelTension()
	{
		if (ball!.BallState != BallState.Ready || FrameManager.Instance.Replaying || Win_MatchMenu.HoldsRound)
			return;
		if (kick.Running && (kick.NextStep -= Clock.Delta) <= 0)
		{
			kick.NextStep += Stride;
			SoundsManger.Instance.Play(SoundID.Step);
		}
		if (!kick.Running && !kick.Decisive && !IsCareer && kick.HaveOperatedTime > Patience)
			SpectatorManager.Murmur();
		if (kick.Decisive && (kick.NextBeat -= Clock.Delta) <= 0)
		{
			kick.NextBeat += Pulsebeat;
			SoundsManger.Instance.Play(SoundID.Heartbeat);
		}
	}
}
