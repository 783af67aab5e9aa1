using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// From the hand to the shot's parameters.
partial class Ball
{
	SShootingParams lastShootParas = new();

	/// <summary>Raised with each new shot's parameters.</summary>
	public event Action<SShootingParams>? shooted;

	/// <summary>All swipes since the last reset were of this kind.</summary>
	public bool IsOnlyDropBall { get; private set; } = true;
	public bool IsOnlyCurveBall { get; private set; } = true;
	public bool IsOnlyStraightBall { get; private set; } = true;

	/// <summary>The last shot's curl.</summary>
	public float ballAccrSpeed { get; private set; }

	/// <summary>Every swipe repeats the remembered one.</summary>
	public bool replayInput { get; private set; }

	/// <summary>Every shot repeats the last one.</summary>
	[NoCopy]
	public bool Replay { get; set; }

	/// <summary>Where the shot meets the goal.</summary>
	[NoCopy]
	public Vector3 BallTargetPos { get; set; }

	/// <summary>Power of the last swipe, 0 to 1.</summary>
	[NoCopy]
	public float TouchSpeedFactor { get; set; }

	/// <summary>How far the last swipe was too hard, 0 to 1.</summary>
	[NoCopy]
	public float Overhit { get; private set; }

	public SShootingParams GetLastShootPara() => lastShootParas;

	public void ResetTaskParams() => IsOnlyDropBall = IsOnlyCurveBall = IsOnlyStraightBall = true;

	public bool IsOnlyDropBallInMarth() => IsOnlyDropBall;

	public bool IsOnlyCurveBallInMarth() => IsOnlyCurveBall;

	public bool IsOnlyStraightBallInMarth() => IsOnlyStraightBall;

	/// <summary>Units per millisecond for a power of 0 to 1.</summary>
	public static float BallFactorToSpeed(float factor)
	{
		float min = Player.GetShooterConfig<float>("MinBallSpeed"), max = Player.GetShooterConfig<float>("Att_BallSpeed_Max");
		return min + (max - min) * Math.Clamp(factor, 0, 1);
	}

	/// <summary>The next shot flies like this.</summary>
	public void SetShootingParams(SShootingParams speed)
	{
		m_initSpeed = Replay ? lastShootParas.Clone() : speed;
		lastShootParas = m_initSpeed.Clone();
		shooted?.Invoke(speed);
		ballAccrSpeed = m_initSpeed.RotSpeed;
		BallTargetPos = AITool.GetBallHitPos(new() { BallParams = GetBall()?.m_initSpeed ?? m_initSpeed });
	}

	// A developer's key: the next swipe counts as the remembered one.
	void CheckReplayKey()
	{
		if ((Constants.DebugMode || Constants.LocalTest) && Workshop.WasPressed("L"))
			replayInput = !replayInput;
	}
}
