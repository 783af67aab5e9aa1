using System.Numerics;
using Zt4Proto;

namespace ZT4.Client;

// Contains the state of the shooter's controls, which is reset after each round because the view is reused.
partial class VC_Shooting7
{
	ShooterRoundState roundState = new();

	sealed class ShooterRoundState
	{
		/// <summary>Whether the camera is still moving to its position behind the ball.</summary>
		public bool ShooterCameraUpdate;

		/// <summary>How much of the shooter's time has passed, in seconds.</summary>
		public float ElapsedShooterTime;

		public bool CanShoot, BallShooted;

		/// <summary>Whether the shooter's time has run out and the game has shot for them.</summary>
		public bool TimeIsUp;

		/// <summary>When the current swipe started, in milliseconds. Null if there is no valid swipe.</summary>
		public double? TouchStartTime;

		public Vector2 LastTouch;

		/// <summary>Whether the swipe started on a button. In this case, it isn't treated as a failed shot.</summary>
		public bool StartedOnButton;

		/// <summary>Whether this shot can decide the match.</summary>
		public bool IsDecisiveShot;

		public bool IsShooterRunning;

		public float SecondsToFootstep, SecondsToHeartbeat;

		public BallResult LastResult;

		public string LastTecArea = "";

		public EffectID AreaGlow;

		public bool HitPostOrBar, ScoredInSideArea, ScoredInTopArea;

		/// <summary>The result of the round, which isn't shown until the ball reaches the goal.</summary>
		public RoundFinishedMsg? PendingResult;

		public int WaitedFrames;

		public bool Replaying;
	}
}
