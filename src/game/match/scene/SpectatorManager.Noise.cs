using Engine;

namespace ZT4.Client;

// The sounds of the crowd, which change before, during and after a shot.
partial class SpectatorManager
{
	/// <summary>The volume of the crowd during a replay, relative to its normal volume.</summary>
	const float ReplayVolume = 0.5f;

	/// <summary>How long a ball takes from the goal line to the net, in seconds.</summary>
	const float NetDelay = 0.25f;

	/// <summary>
	/// How long after reacting to a shot the crowd can still start a song, in seconds. If the song started any later, the next shot would soon
	/// interrupt it.
	/// </summary>
	const float MaxSongDelay = 2.2f;

	/// <summary>When the crowd last reacted to a shot.</summary>
	static float lastReaction;

	/// <summary>Whether the crowd is waiting for the result, from the run-up until it reacts.</summary>
	static bool isHoldingBreath;

	/// <summary>
	/// The number of shots to which the crowd has reacted. It determines which of two recordings of the crowd is played after the next shot.
	/// </summary>
	static int reactionCount;

	/// <summary>The number of songs that the crowd has sung. It determines which of two songs is sung next.</summary>
	static int songCount;

	/// <summary>Whether the stadium's background noise is playing, regardless of how loud the crowd is.</summary>
	static bool HasCrowdSound => Sounds.CurrentBgSound is SoundID.Bg_Stadium or SoundID.Bg_Hush && Sounds.IsSoundPlaying(Sounds.CurrentBgSound);

	static SoundsManger Sounds => SoundsManger.Instance;

	/// <summary>Makes the crowd quiet after the referee's whistle and during the run-up.</summary>
	public static void Hush()
	{
		isHoldingBreath = false;
		if (HasCrowdSound)
			Sounds.Play(SoundID.Bg_Hush, true, true);
	}

	/// <summary>Lets the crowd murmur if the shooter takes a long time.</summary>
	public static void Murmur()
	{
		if (HasCrowdSound && !isHoldingBreath)
			Sounds.Play(SoundID.Bg_Stadium, true, true);
	}

	static void HoldBreath()
	{
		if (!HasCrowdSound)
			return;
		Hush();
		isHoldingBreath = true;
		StopSinging();
		Sounds.Play(SoundID.Crowd_Rise);
	}

	/// <summary>Starts a song between two shots. Returns false if the crowd can't sing at the moment.</summary>
	public static bool Sing()
	{
		if (ViewManager.Instance.CurrentViewID != ViewID.RoundResultView || Clock.Now > lastReaction + MaxSongDelay)
			return false;
		// Loop the song, so that the crowd sings until the next shooter starts their run-up.
		Sounds.Play(songCount++ % 2 == 0 ? SoundID.Bg_Chant1 : SoundID.Bg_Chant2, loop: true);
		return true;
	}

	public static void StopSinging()
	{
		Sounds.Stop(SoundID.Bg_Chant1);
		Sounds.Stop(SoundID.Bg_Chant2);
	}

	// Lets the crowd cheer at the end of a replay.
	static void CheerForReplay() => Timer.Register(Ball.GetBall()?.BallResult == BallResult.Goal ? NetDelay : 0,
		static () => Sounds.Play(SoundID.Success1, volume: ReplayVolume));

	/// <param name="isGoodNews">Whether the shot ended well for the local player, whom the crowd supports</param>
	public static void React(bool isGoodNews)
	{
		(isHoldingBreath, lastReaction) = (false, Clock.Now);
		Sounds.Stop(SoundID.Crowd_Rise);
		var useFirstSound = reactionCount++ % 2 == 0;
		Sounds.Play(isGoodNews ? useFirstSound ? SoundID.Success1 : SoundID.Success2 : useFirstSound ? SoundID.Fail1 : SoundID.Fail2);
		if (HasCrowdSound)
			Sounds.Play(SoundID.Bg_Stadium, true, true);
	}
}
