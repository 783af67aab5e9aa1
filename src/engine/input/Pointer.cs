using System.Numerics;

namespace Engine;

/// <summary>
/// The first touch; the mouse plays it. The program queues every sample, and a frame takes at most one change of the button,
/// so that no press is too short to be seen and a swipe keeps all its points. A release is the last sample of its frame.
/// </summary>
public static class Pointer
{
	static readonly List<PointerSample> queue = [];
	static readonly List<PointerSample> samples = [];

	/// <summary>This frame's samples in their order; the last one holds now.</summary>
	public static IReadOnlyList<PointerSample> Samples => samples;

	public static Vector2 Position { get; private set; }

	public static bool Down { get; private set; }

	public static PointerPhase Phase { get; private set; }

	/// <summary>Turns of the wheel in this frame.</summary>
	public static float Wheel { get; private set; }

	/// <summary>Presses and releases so far: <see cref="Keys"/> keeps its place among them.</summary>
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
		samples.Clear();
		(Down, Phase, ChangesTaken) = (false, PointerPhase.None, ChangesQueued);
	}

	public static void BeginFrame()
	{
		(Wheel, wheelQueued) = (wheelQueued, 0);
		samples.Clear();
		var (wasDown, from) = (Down, Position);
		foreach (var sample in queue)
		{
			if (sample.Down != Down)
			{
				if (Down != wasDown || Keys.AreDue)
					break;
				ChangesTaken++;
			}
			samples.Add(sample);
			(Position, Down) = (sample.Position, sample.Down);
			if (wasDown && !Down)
				break;
		}
		queue.RemoveRange(0, samples.Count);
		Phase = (wasDown, Down) switch
		{
			(false, true) => PointerPhase.Began,
			(true, false) => PointerPhase.Ended,
			(true, true) => Position == from ? PointerPhase.Stationary : PointerPhase.Moved,
			_ => PointerPhase.None,
		};
	}
}
