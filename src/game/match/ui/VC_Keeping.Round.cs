using System.Numerics;
using Zt4Proto;

namespace ZT4.Client;

// Contains the state of the keeper's controls, which is reset after each round because the view is reused.
partial class VC_Keeping
{
	KeeperRoundState roundState = new();

	sealed class KeeperRoundState
	{
		/// <summary>Whether the camera is still moving to its position behind the goal.</summary>
		public bool KeeperCameraUpdate;

		/// <summary>Sidesteps that haven't started yet.</summary>
		public readonly Queue<SyncMovingCmdMsg.Types.Direction> BufferedMoveCmds = [];

		public bool IsSteppingLeft, IsSteppingRight;

		/// <summary>How many logic frames remain until the current sidestep ends, or -1 if the keeper isn't sidestepping.</summary>
		public int RemainingSidestepFrames = -1;

		/// <summary>Whether the player is aiming a dive with the pointer.</summary>
		public bool IsSwiping;

		/// <summary>Whether the player has just released the pointer to start a dive.</summary>
		public bool HasSwipeEnded;

		/// <summary>Where the player has tapped to make the keeper dive.</summary>
		public readonly List<Vector2> CachedDivePoints = [];

		/// <summary>The ball that was approaching when the player last tapped to dive.</summary>
		public Ball? TargetBall;

		public bool HasDived;

		public Dive? Dive;

		/// <summary>How far the keeper moves back to the middle of the goal while getting up, in centimetres.</summary>
		public float ReturnDistance;

		/// <summary>The sideways position at which the keeper fell, in centimetres.</summary>
		public float FallPosition;

		/// <summary>The offset between the keeper's model and the keeper's position after a dive.</summary>
		public Vector3 ModelOffset;

		/// <summary>The result of the shot, as of the previous logic frame.</summary>
		public BallResult LastResult;

		/// <summary>
		/// Whether after-images (transparent copies) follow the keeper: true while the keeper moves, false while they stand still. Null if no
		/// active skill creates after-images.
		/// </summary>
		public bool? HasAfterImages;

		public Vector3 LastChestPosition;
	}
}
