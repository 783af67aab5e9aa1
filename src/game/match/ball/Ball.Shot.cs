using System.Numerics;
using Engine;
using Zt4Proto;

namespace ZT4.Client;

// The parameters of the current shot.
partial class Ball
{
	SShootingParams lastShootParas = new();

	/// <summary>Raised when the parameters of a new shot have been set.</summary>
	public event Action<SShootingParams>? shooted;

	public bool IsOnlyDropBall { get; private set; } = true;
	public bool IsOnlyCurveBall { get; private set; } = true;
	public bool IsOnlyStraightBall { get; private set; } = true;

	/// <summary>The curl of the last shot.</summary>
	public float ballAccrSpeed { get; private set; }

	/// <summary>Whether every new swipe is replaced by the saved one. Only for developers.</summary>
	public bool replayInput { get; private set; }

	/// <summary>Whether every new shot repeats the last one.</summary>
	[NoCopy]
	public bool Replay { get; set; }

	/// <summary>Where the shot is predicted to reach the goal, in pitch coordinates.</summary>
	[NoCopy]
	public Vector3 BallTargetPos { get; set; }

	/// <summary>The power of the last swipe, from 0 to 1.</summary>
	[NoCopy]
	public float TouchSpeedFactor { get; set; }

	/// <summary>How much harder than full power the last swipe was, from 0 (not at all) to 1 (far too hard).</summary>
	[NoCopy]
	public float Overhit { get; private set; }

	public SShootingParams GetLastShootPara() => lastShootParas;

	public void ResetTaskParams() => IsOnlyDropBall = IsOnlyCurveBall = IsOnlyStraightBall = true;

	public bool IsOnlyDropBallInMarth() => IsOnlyDropBall;

	public bool IsOnlyCurveBallInMarth() => IsOnlyCurveBall;

	public bool IsOnlyStraightBallInMarth() => IsOnlyStraightBall;

	/// <summary>Converts a power from 0 to 1 to a ball speed in centimetres per millisecond.</summary>
	public static float BallFactorToSpeed(float factor)
	{
		float min = Player.GetShooterConfig<float>("MinBallSpeed"), max = Player.GetShooterConfig<float>("Att_BallSpeed_Max");
		return min + (max - min) * Math.Clamp(factor, 0, 1);
	}

	/// <summary>Returns the displayed speed of a shot in km/h, given its power from 0 to 1.</summary>
	public static float PowerToKmh(float power) => SpeedToKmh(BallFactorToSpeed(power));

	/// <summary>Converts a ball speed from centimetres per millisecond to the displayed km/h, which are twice the real speed.</summary>
	public static float SpeedToKmh(float speed) => speed * 72;

	/// <summary>Sets the parameters of the next shot.</summary>
	public void SetShootingParams(SShootingParams speed)
	{
		m_initSpeed = Replay ? lastShootParas.Clone() : speed;
		lastShootParas = m_initSpeed.Clone();
		shooted?.Invoke(speed);
		ballAccrSpeed = m_initSpeed.RotSpeed;
		BallTargetPos = AITool.GetBallHitPos(new() { BallParams = GetBall()?.m_initSpeed ?? m_initSpeed });
	}

	// In debug mode, the L key turns a test mode on or off that replaces every new swipe with a saved one.
	void CheckReplayKey()
	{
		if ((Constants.DebugMode || Constants.LocalTest) && DeveloperTools.WasPressed("L"))
			replayInput = !replayInput;
	}
}
