using System.Numerics;
using Zt4Proto;

namespace ZT4.Client;

// The view is kept from round to round. What a round changes ends with it: the next one begins with a new object.
partial class VC_Shooting7
{
	ShotRound kick = new();

	sealed class ShotRound
	{
		/// <summary>The camera still moves to its place behind the ball.</summary>
		public bool ShooterCameraUpdate;

		/// <summary>Seconds of the shooter's time that are over.</summary>
		public float HaveOperatedTime;

		public bool CanShoot, BallShooted;

		/// <summary>He has not shot in time, and the game has kicked for him.</summary>
		public bool TimeIsUp;

		/// <summary>Milliseconds; null while no swipe counts.</summary>
		public double? TouchStartTime;

		public Vector2 LastTouch;

		/// <summary>A press on a key is no clumsy swipe.</summary>
		public bool StartedOnButton;

		/// <summary>This kick can end the match.</summary>
		public bool Decisive;

		/// <summary>The shooter runs, and his next step is to be heard after so many seconds, as the next heartbeat is.</summary>
		public bool Running;

		public float NextStep, NextBeat;

		/// <summary>How the ball stood at the last look, and where it went through the goal.</summary>
		public BallResult LastResult;

		public string LastTecArea = "";

		public EffectID AreaGlow;

		/// <summary>What it counts for in the tasks.</summary>
		public bool HitFrame, HaveDeadBall, HaveTopBall;

		/// <summary>It is here already, and has waited so many logic frames for its ball.</summary>
		public RoundFinishedMsg? PendingResult;

		public int WaitedFrames;

		public bool Replaying;
	}
}
