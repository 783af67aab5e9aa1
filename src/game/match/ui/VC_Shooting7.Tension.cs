using Engine;

namespace ZT4.Client;

// What is felt until the kick: the runner's steps, and in a round that can decide the match a dark stadium and a heart that beats.
public sealed partial class VC_Shooting7
{
	/// <summary>Seconds from one step to the next, and from one heartbeat to the next.</summary>
	const float Stride = 0.24f, Pulsebeat = 1;

	/// <summary>Seconds of the shooter's time after which the people grow restless.</summary>
	const float Patience = 4;

	bool decisive, running;
	float nextStep, nextBeat;

	void PrepareTension()
	{
		decisive = Game.GameType == GAME_TYPE.GAME_QUICK_START && ScoreBoard.CanDecide;
		running = false;
		nextBeat = Pulsebeat;
		ShowTension(decisive);
	}

	void ShowTension(bool show) => Node.Parent!.Child("Tension").SetShown(show);

	void FeelTension()
	{
		if (ball!.BallState != BallState.Ready || FrameManager.Instance.Replaying || Win_MatchMenu.HoldsRound)
			return;
		if (running && (nextStep -= Clock.Delta) <= 0)
		{
			nextStep += Stride;
			SoundsManger.Instance.Play(SoundID.Step);
		}
		if (!running && !decisive && !IsCareer && haveOperatedTime > Patience)
			SpectatorManager.Murmur();
		if (decisive && (nextBeat -= Clock.Delta) <= 0)
		{
			nextBeat += Pulsebeat;
			SoundsManger.Instance.Play(SoundID.Heartbeat);
		}
	}
}
