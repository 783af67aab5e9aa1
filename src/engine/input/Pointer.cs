using System.Numerics;

namespace Engine;

/// <summary>
/// The first touch; the mouse plays it. The program queues samples every few milliseconds, and each frame takes them up to
/// the next change of the button, so that no press is too short to be seen and a swipe keeps all its points.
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

	static float wheelQueued;

	public static void Push(PointerSample sample) => queue.Add(sample);

	public static void PushWheel(float turns) => wheelQueued += turns;

	public static void Reset()
	{
		queue.Clear();
		samples.Clear();
		(Down, Phase) = (false, PointerPhase.None);
	}

	public static void BeginFrame()
	{
		(Wheel, wheelQueued) = (wheelQueued, 0);
		samples.Clear();
		var (wasDown, from) = (Down, Position);
		var taken = 0;
		foreach (var sample in queue)
		{
			if (sample.Down != Down && Down != wasDown)
				break;
			samples.Add(sample);
			taken++;
			(Position, Down) = (sample.Position, sample.Down);
		}
		queue.RemoveRange(0, taken);
		Phase = (wasDown, Down) switch
		{
			(false, true) => PointerPhase.Began,
			(true, false) => PointerPhase.Ended,
			(true, true) => Position == from ? PointerPhase.Stationary : PointerPhase.Moved,
			_ => PointerPhase.None,
		};
	}
}
