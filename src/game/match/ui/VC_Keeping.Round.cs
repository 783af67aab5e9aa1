using System.Numerics;
using Zt4Proto;

namespace ZT4.Client;

// The view is kept from round to round. What a round changes ends with it: the next one begins with a new object.
partial class VC_Keeping
{
	SaveRound save = new();

	sealed class SaveRound
	{
		/// <summary>The camera still moves to its place behind the goal.</summary>
		public bool KeeperCameraUpdate;

		/// <summary>Steps to the side that wait, the way of the present one, and its logic frames that are left.</summary>
		public readonly Queue<SyncMovingCmdMsg.Types.Direction> BufferedMoveCmds = [];

		public bool PressLeft, PressRight;

		public int CountFrame = -1;

		/// <summary>The finger is down, or has just left.</summary>
		public bool Slide, EndSlide;

		/// <summary>Where he is to leap, and the ball that the last touch was for.</summary>
		public readonly List<Vector2> CachedDivePoints = [];

		public Ball? TargetBall;

		public bool HasDived;

		public Dive? Dive;

		/// <summary>Game units to the side from where he fell to where he is to stand, beyond what the clip takes him.</summary>
		public float ReturnDistance, FallPosition;

		/// <summary>Where he was drawn when he began to rise: a dive too far out is drawn inside the goal.</summary>
		public Vector3 ModelOffset;

		/// <summary>How the ball stood at the last look.</summary>
		public BallResult LastResult;

		/// <summary>Copies follow him; null while he has no such skill.</summary>
		public bool? HasAfterImages;

		public Vector3 LastChestPosition;
	}
}
