using System.Numerics;

namespace Engine;

/// <summary>
/// The state of the mouse pointer. Mouse events are queued, and each frame processes at most one press or release, so that no click is
/// missed at a low frame rate.
/// </summary>
public static class Pointer
{
	static readonly List<PointerSample> queue = [];
	static readonly List<PointerSample> recentSamples = [];

	/// <summary>All pointer positions that were recorded for this frame, oldest first.</summary>
	public static IReadOnlyList<PointerSample> Samples => recentSamples;

	public static Vector2 Position { get; private set; }

	public static bool Down { get; private set; }

	public static PointerPhase Phase { get; private set; }

	/// <summary>How far the mouse wheel was turned in this frame, in notches.</summary>
	public static float Wheel { get; private set; }

	/// <summary>
	/// How many times the mouse button has been pressed or released so far. The class <see cref="Keys"/> uses this number to process keyboard
	/// and mouse input in the right order.
	/// </summary>
	internal static int ChangesQueued { get; private set; }

	internal static int ChangesTaken { get; private set; }

	static float wheelQueued;

	public static void Push(PointerSample sample)
	{
		if (sample.Down != (queue.Count > 0 ? queue[^1].Down : Down))
			ChangesQueued++;
		queue.Add(sample);
	}

	public static void PushWheel(float turns) => wheelQueued += turns;

	public static void Reset()
	{
		queue.Clear();
		recentSamples.Clear();
		(Down, Phase, ChangesTaken) = (false, PointerPhase.None, ChangesQueued);
	}

	public static void BeginFrame()
	{
		(Wheel, wheelQueued) = (wheelQueued, 0);
		recentSamples.Clear();
		var (wasDown, from) = (Down, Position);
		foreach (var sample in queue)
		{
			if (sample.Down != Down)
			{
				if (Down != wasDown || Keys.AreDue)
					break;
				ChangesTaken++;
			}
			recentSamples.Add(sample);
			(Position, Down) = (sample.Position, sample.Down);
			if (wasDown && !Down)
				break;
		}
		queue.RemoveRange(0, recentSamples.Count);
		Phase = (wasDown, Down) switch
		{
			(false, true) => PointerPhase.Began,
			(true, false) => PointerPhase.Ended,
			(true, true) => Position == from ? PointerPhase.Stationary : PointerPhase.Moved,
			_ => PointerPhase.None,
		};
	}
}
