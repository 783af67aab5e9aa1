using Engine;

namespace ZT4.Client;

// What is heard of them: they fall quiet for a kick, draw breath with the run-up, and roar or groan when it is decided.
partial class SpectatorManager
{
	/// <summary>How loud they are when they see a kick a second time.</summary>
	const float ReplayVolume = 0.5f;

	/// <summary>Seconds from the goal line to the net.</summary>
	const float NetDelay = 0.25f;

	/// <summary>Seconds after an answer in which a song can begin: later the next kick is near.</summary>
	const float MaxSongDelay = 2.2f;

	/// <summary>When they last answered.</summary>
	static float lastReaction;

	/// <summary>From the run-up to the answer.</summary>
	static bool isHoldingBreath;

	/// <summary>Answers so far: each takes the other recording than the one before it.</summary>
	static int reactionCount;

	/// <summary>Songs so far: they take turns too.</summary>
	static int songCount;

	/// <summary>Only a stadium with its murmur has people who can fall quiet.</summary>
	static bool HasCrowdSound => Sounds.CurrentBgSound is SoundID.Bg_Stadium or SoundID.Bg_Hush && Sounds.IsSoundPlaying(Sounds.CurrentBgSound);

	static SoundsManger Sounds => SoundsManger.Instance;

	/// <summary>The whistle has gone.</summary>
	public static void Hush()
	{
		isHoldingBreath = false;
		if (HasCrowdSound)
			Sounds.Play(SoundID.Bg_Hush, true, true);
	}

	/// <summary>The kick is long in coming.</summary>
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

	/// <summary>False while they have something better to do: they sing between two kicks.</summary>
	public static bool Sing()
	{
		if (ViewManager.Instance.CurrentViewID != ViewID.RoundResultView || Clock.Now > lastReaction + MaxSongDelay)
			return false;
		// The next kick cuts it short. What loops goes on from there the next time.
		Sounds.Play(songCount++ % 2 == 0 ? SoundID.Bg_Chant1 : SoundID.Bg_Chant2, loop: true);
		return true;
	}

	public static void StopSinging()
	{
		Sounds.Stop(SoundID.Bg_Chant1);
		Sounds.Stop(SoundID.Bg_Chant2);
	}

	// A goal is cheered when the ball is in the net.
	static void CheerForReplay() => Timer.Register(Ball.GetBall()?.BallResult == BallResult.Goal ? NetDelay : 0, static () => Sounds.Play(SoundID.Success1, volume: ReplayVolume));

	/// <param name="glad">it went well for my side, whose ground this is</param>
	public static void React(bool glad)
	{
		(isHoldingBreath, lastReaction) = (false, Clock.Now);
		Sounds.Stop(SoundID.Crowd_Rise);
		var first = reactionCount++ % 2 == 0;
		Sounds.Play(glad ? first ? SoundID.Success1 : SoundID.Success2 : first ? SoundID.Fail1 : SoundID.Fail2);
		if (HasCrowdSound)
			Sounds.Play(SoundID.Bg_Stadium, true, true);
	}
}
